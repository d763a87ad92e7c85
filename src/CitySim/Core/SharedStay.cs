namespace CitySim.Core;

/// <summary>One of the successive stays at a place: its number, the seconds since it began and the seconds left.</summary>
readonly record struct SharedStay(long Number, double Since, double Left);
