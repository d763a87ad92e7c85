using System.Diagnostics;
using System.Numerics;
using Microsoft.Data.Sqlite;

namespace EndToEndTests;

/// <summary>Runs a game server for one test, on free ports.</summary>
sealed class RunningServer : IDisposable
{
    readonly string data = Directory.CreateTempSubdirectory("server").FullName;
    readonly Process program;

    public RunningServer()
    {
        RunningGame.BuildContent();
        var path = Path.Combine(RunningGame.Root, "artifacts/bin/Server/release/veyra-server");
        program = Process.Start(new ProcessStartInfo(path, ["--port", "0", "--web-port", "0", "--data", data])
            { RedirectStandardOutput = true })!;
        Address = program.StandardOutput.ReadLine()!.Split(' ')[^1];
    }

    /// <summary>Address of the server's web services.</summary>
    public string Address { get; }

    /// <summary>Returns where the newest player was a second ago, and the direction of his view in degrees.</summary>
    public (Vector3 Place, float Turn) Whereabouts()
    {
        using var database = new SqliteConnection($"Data Source={data}/accounts.db;Mode=ReadOnly;Pooling=False");
        database.Open();
        using var command = new SqliteCommand("SELECT x, y, z, yaw FROM roles ORDER BY id DESC", database);
        using var row = command.ExecuteReader();
        return row.Read() ? (new Vector3(row.GetFloat(0), row.GetFloat(1), row.GetFloat(2)), row.GetFloat(3)) : default;
    }

    /// <summary>
    /// Gives the only account a role, for tests that skip the story of the arrival. Returns false until there is an account.
    /// </summary>
    public bool GiveRole() => Write("""
        INSERT INTO roles (account_id, name, likeness, gender, parts, x, y, z, yaw)
        SELECT id, 'Leo', 'LEO', 1, x'', -172.4, 0.4, -222, 0 FROM accounts
        """) > 0;

    public bool GiveRole(float x, float z) => Write(FormattableString.Invariant($"""
        INSERT INTO roles (account_id, name, likeness, gender, parts, x, y, z, yaw, has_arrived)
        SELECT id, 'Leo', 'LEO', 1, x'', {x}, 0.4, {z}, 180, 1 FROM accounts
        """)) > 0;

    /// <summary>Adds a player who is offline.</summary>
    public void AddRole(string name) => Write($"""
        INSERT INTO accounts (union_id, key_hash) VALUES ('{name}', x'');
        INSERT INTO roles (account_id, name, likeness, gender, parts, x, y, z, yaw)
        VALUES (last_insert_rowid(), '{name}', '{name.ToUpperInvariant()}', 1, x'', 0, 0, 0, 0)
        """);

    int Write(string words)
    {
        using var database = new SqliteConnection($"Data Source={data}/accounts.db;Mode=ReadWrite;Pooling=False");
        database.Open();
        using var command = new SqliteCommand(words, database);
        return command.ExecuteNonQuery();
    }

    /// <summary>Returns whether a game has reported this crash.</summary>
    public bool Knows(string fault) => Directory.Exists(Path.Combine(data, "reports"))
        && Directory.GetFiles(Path.Combine(data, "reports"), "*.crash.txt").Any(file => File.ReadAllText(file).Contains(fault));

    public void Dispose()
    {
        program.Kill();
        program.WaitForExit();
        Directory.Delete(data, recursive: true);
    }
}
