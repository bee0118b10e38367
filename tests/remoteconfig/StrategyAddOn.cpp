// Replaces the add-on for operation strategies. The tests register its object themselves.
extern "C" __attribute__((visibility("default"))) int strategyAddOn()
{
    return 1;
}
