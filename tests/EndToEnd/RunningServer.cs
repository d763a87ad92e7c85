using System.Diagnostics;

namespace EndToEndTests;

/// A game server for one test, on ports that nobody uses.
sealed class RunningServer : IDisposable
{
    readonly string data = Directory.CreateTempSubdirectory("server").FullName;
    readonly Process program;

    public RunningServer()
    {
        var path = Path.Combine(RunningGame.Root, "artifacts/bin/Server/release/veyra-server");
        program = Process.Start(new ProcessStartInfo(path, ["--port", "0", "--web-port", "0", "--data", data]) { RedirectStandardOutput = true })!;
        Address = program.StandardOutput.ReadLine()!.Split(' ')[^1];
    }

    /// Of its web services.
    public string Address { get; }

    public void Dispose()
    {
        program.Kill();
        program.WaitForExit();
        Directory.Delete(data, recursive: true);
    }
}
