using System.Reflection;
using BenchmarkDotNet.Running;

// dotnet run -c Release --project benchmarks -- --filter '*Tables*'
// dotnet run -c Release --project benchmarks -- hostile
// dotnet run -c Release --project benchmarks -- interface
// dotnet run -c Release --project benchmarks -- physics
// dotnet run -c Release --project benchmarks -- people
// dotnet run -c Release --project benchmarks -- walkers 300      (for so many seconds; build the server first)
if (args is ["walkers", var seconds])
    await CityWalk.Run(int.Parse(seconds));
else if (args is ["hostile"])
    HostileMinute.Run();
else if (args is ["interface"])
    InterfaceFrames.Run();
else if (args is ["physics"])
    PhysicsSteps.Run();
else if (args is ["people"])
    PeopleFrames.Run();
else
    BenchmarkSwitcher.FromAssembly(Assembly.GetExecutingAssembly()).Run(args);
