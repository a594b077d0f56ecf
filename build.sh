#!/usr/bin/env bash
# Builds the tests, and says only what went wrong.
. "$(dirname "$0")/setup.sh"
JOBS=${JOBS:-2} build tests tests
