namespace City.Streets;

enum KerbUse
{
    Car,
    Free,
    Stop,

    /// <summary>A place below a frame in which players change the parts of their car.</summary>
    Frame,
}
