# make run     builds and opens the gallery
# make test    builds and runs the tests
# make bench   builds and runs the benchmarks
# Each command installs missing packages first. See tools/build.

.PHONY: run test bench
.DEFAULT_GOAL := run

run test bench:
	@./tools/build $@
