using System.Reflection;
using BenchmarkDotNet.Running;

// dotnet run -c Release --project benchmarks -- --filter '*Tables*'
// dotnet run -c Release --project benchmarks -- hostile
if (args is ["hostile"])
    HostileMinute.Run();
else
    BenchmarkSwitcher.FromAssembly(Assembly.GetExecutingAssembly()).Run(args);
