namespace Veyra.Server.World;

/// <summary>Events to which people of the city react.</summary>
enum Happening
{
    RunInto, Pushed, PushedAgain, Hit, ThrownAt, FightNear, AimedAt, ShotAt, ShotNear, ShotFar, Dance, SlowCar, FastCar, PulledOut,
    Greeted, GreetedAgain, Followed,
}
