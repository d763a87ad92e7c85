using System.Reflection;
using BenchmarkDotNet.Running;

// dotnet run -c Release --project benchmarks -- --filter '*Tables*'
BenchmarkSwitcher.FromAssembly(Assembly.GetExecutingAssembly()).Run(args);
