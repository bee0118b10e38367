// The add-on for operation strategies as the tests have it: they register its object themselves.
extern "C" __attribute__((visibility("default"))) int strategyAddOn()
{
    return 1;
}
