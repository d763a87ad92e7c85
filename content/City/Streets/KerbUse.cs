namespace City.Streets;

enum KerbUse
{
    Car,
    Free,
    Stop,

    /// Below a frame in which cars get other parts.
    Frame,
}
