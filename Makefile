# make run     builds and opens the gallery
# make test    builds and runs the tests
# make bench   builds and prints the benchmarks
# Each installs what is missing first. The work itself is in tools/build.

.PHONY: run test bench
.DEFAULT_GOAL := run

run test bench:
	@./tools/build $@
