namespace CitySim.Core;

/// Of all stays at a place the one of this number: for how many seconds it has lasted, and will still last.
readonly record struct SharedStay(long Number, double Since, double Left);
