namespace Veyra.Server.World;

/// What can be done to somebody, or close to him.
enum Happening { RunInto, Pushed, PushedAgain, Hit, FightNear, ShotAt, ShotNear, Dance, SlowCar, FastCar, PulledOut, Greeted, GreetedAgain, Followed }
