using System.Reflection;
using BenchmarkDotNet.Running;

// dotnet run -c Release --project benchmarks -- --filter '*Tables*'
// dotnet run -c Release --project benchmarks -- game             (start, loading and frames of the real game: alone on the machine)
// dotnet run -c Release --project benchmarks -- hostile
// dotnet run -c Release --project benchmarks -- interface
// dotnet run -c Release --project benchmarks -- physics
// dotnet run -c Release --project benchmarks -- people
// dotnet run -c Release --project benchmarks -- parts
// dotnet run -c Release --project benchmarks -- copies
// dotnet run -c Release --project benchmarks -- sounds
// dotnet run -c Release --project benchmarks -- entities
// dotnet run -c Release --project benchmarks -- traffic          (or only that "with 3,000 people" or "at 200 km/h")
// dotnet run -c Release --project benchmarks -- vehicles
// dotnet run -c Release --project benchmarks -- driven           (motorbikes, boats, aircraft; "themselves": cars; "far": distant lights)
// dotnet run -c Release --project benchmarks -- others
// dotnet run -c Release --project benchmarks -- reach
// dotnet run -c Release --project benchmarks -- bag
// dotnet run -c Release --project benchmarks -- neighbours
// dotnet run -c Release --project benchmarks -- fights
// dotnet run -c Release --project benchmarks -- shooters         (build the server first)
// dotnet run -c Release --project benchmarks -- memory
// dotnet run -c Release --project benchmarks -- roads
// dotnet run -c Release --project benchmarks -- ways
// dotnet run -c Release --project benchmarks -- walkers 300      (for so many seconds; build the server first)
// dotnet run -c Release --project benchmarks -- drivers 300
// dotnet run -c Release --project benchmarks -- dressers 300
// dotnet run -c Release --project benchmarks -- talkers 300
// dotnet run -c Release --project benchmarks -- buyers 300
// dotnet run -c Release --project benchmarks -- users 300
// dotnet run -c Release --project benchmarks -- matches          (build the server first; or as many rounds as you say: "matches 15")
// dotnet run -c Release --project benchmarks -- townspeople 300  (among 300 of the city's own people)
// dotnet run -c Release --project benchmarks -- shops
// dotnet run -c Release --project benchmarks -- things
// dotnet run -c Release --project benchmarks -- voices           (with the server, too)
// dotnet run -c Release --project benchmarks -- strangers         (or only those who "come back")
if (args is ["walkers" or "drivers" or "dressers" or "talkers" or "buyers" or "users" or "townspeople", var seconds])
    await CityWalk.Run(args[0], int.Parse(seconds));
else if (args is ["matches", .. var rounds])
    await MatchRounds.Run(rounds is [var count] ? int.Parse(count) : 5);
else if (args is ["game"])
    await GameFigures.Run();
else if (args is ["others"])
    OthersFrames.Run();
else if (args is ["reach"])
    ThingFrames.Run();
else if (args is ["bag"])
    BagFrames.Run();
else if (args is ["neighbours"])
    NeighbourFrames.Run();
else if (args is ["fights"])
    FightFrames.Run();
else if (args is ["shooters"])
    await Shooters.Run();
else if (args is ["memory"])
    NativeContainers.Run();
else if (args is ["roads"])
    RoadMaking.Run();
else if (args is ["shops"])
    ShopFrames.Run();
else if (args is ["things"])
    await StandingThings.Run();
else if (args is ["voices"])
    VoiceFrames.Run();
else if (args is ["strangers", .. var words])
    await Strangers.Run(string.Join(' ', words));
else if (args is ["hostile"])
    HostileMinute.Run();
else if (args is ["interface"])
    InterfaceFrames.Run();
else if (args is ["physics"])
    PhysicsSteps.Run();
else if (args is ["vehicles"])
    VehicleFrames.Run();
else if (args is ["driven", .. var kind])
    DrivenFrames.Run(string.Concat(kind));
else if (args is ["ways"])
    WaySearches.Run();
else if (args is ["traffic", .. var wanted])
    TrafficFrames.Run(string.Join(' ', wanted));
else if (args is ["entities"])
    EntityFrames.Run();
else if (args is ["sounds"])
    SoundFrames.Run();
else if (args is ["copies"])
    CopyFrames.Run();
else if (args is ["parts"])
    PartFrames.Run();
else if (args is ["people"])
    PeopleFrames.Run();
else
    BenchmarkSwitcher.FromAssembly(Assembly.GetExecutingAssembly()).Run(args);
