using System.Diagnostics;
using System.Numerics;
using Microsoft.Data.Sqlite;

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

    /// Of its only player, as it was a second ago: where he is, and in degrees where he looks.
    public (Vector3 Place, float Turn) Whereabouts()
    {
        using var database = new SqliteConnection($"Data Source={data}/accounts.db;Mode=ReadOnly;Pooling=False");
        database.Open();
        using var command = new SqliteCommand("SELECT x, y, z, yaw FROM roles", database);
        using var row = command.ExecuteReader();
        return row.Read() ? (new Vector3(row.GetFloat(0), row.GetFloat(1), row.GetFloat(2)), row.GetFloat(3)) : default;
    }

    public void Dispose()
    {
        program.Kill();
        program.WaitForExit();
        Directory.Delete(data, recursive: true);
    }
}
