using System.Reflection;
using BenchmarkDotNet.Running;

// dotnet run -c Release --project benchmarks -- --filter '*Tables*'
// dotnet run -c Release --project benchmarks -- hostile
// dotnet run -c Release --project benchmarks -- interface
if (args is ["hostile"])
    HostileMinute.Run();
else if (args is ["interface"])
    InterfaceFrames.Run();
else
    BenchmarkSwitcher.FromAssembly(Assembly.GetExecutingAssembly()).Run(args);
