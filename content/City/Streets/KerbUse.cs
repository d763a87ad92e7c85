namespace City.Streets;

enum KerbUse
{
    Car,
    Free,
    Stop,
}
