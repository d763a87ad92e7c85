using Microsoft.Data.Sqlite;

namespace Veyra.Server.Accounts;

/// The one file that outlives the server. Any thread may ask; one at a time is answered.
sealed class Database : IDisposable
{
    /// Each brings a file to the next version. They stand as they are: what comes later is added below.
    static readonly string[] upgrades =
    [
        """
        CREATE TABLE IF NOT EXISTS accounts (id INTEGER PRIMARY KEY AUTOINCREMENT, union_id TEXT NOT NULL UNIQUE, key_hash BLOB NOT NULL, access_hash BLOB);
        CREATE TABLE IF NOT EXISTS roles (id INTEGER PRIMARY KEY AUTOINCREMENT, account_id INTEGER NOT NULL REFERENCES accounts(id), name TEXT NOT NULL UNIQUE COLLATE NOCASE,
            gender INTEGER NOT NULL, parts BLOB NOT NULL, x REAL NOT NULL, y REAL NOT NULL, z REAL NOT NULL, yaw REAL NOT NULL);
        """,
        """
        ALTER TABLE accounts ADD COLUMN role_id INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE accounts ADD COLUMN ticket_hash BLOB;
        ALTER TABLE accounts ADD COLUMN ticket_until INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE roles ADD COLUMN model INTEGER NOT NULL DEFAULT 1;
        ALTER TABLE roles ADD COLUMN voice_age INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE roles ADD COLUMN voice_tone INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE roles ADD COLUMN belongings BLOB;
        CREATE TABLE world (name TEXT PRIMARY KEY, value REAL NOT NULL);
        """,
        "CREATE TABLE follows (account_id INTEGER NOT NULL, followed_id INTEGER NOT NULL, PRIMARY KEY (account_id, followed_id)) WITHOUT ROWID;",
        "ALTER TABLE accounts ADD COLUMN spent_hash BLOB;",
    ];

    readonly Lock door = new();
    readonly SqliteConnection connection;

    internal Database(string file)
    {
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        connection.Open();
        // Other users of this machine have no business in it.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;");
        var version = (int)Read("PRAGMA user_version", static row => row.GetInt64(0))[0];
        if (version > upgrades.Length)
            throw new IOException($"{file} was written by a newer server.");
        for (; version < upgrades.Length; version++)
            Run($"BEGIN; {upgrades[version]} PRAGMA user_version = {version + 1}; COMMIT;");
    }

    public void Dispose() => connection.Dispose();

    /// All that is written on the way becomes true at once, or nothing of it.
    internal void Together(System.Action write)
    {
        lock (door)
        {
            Run("BEGIN");
            try
            {
                write();
                Run("COMMIT");
            }
            catch
            {
                Run("ROLLBACK");
                throw;
            }
        }
    }

    /// The number of rows that changed.
    internal int Run(string text, params ReadOnlySpan<(string, object)> values)
    {
        lock (door)
        {
            using var command = Prepare(text, values);
            return command.ExecuteNonQuery();
        }
    }

    internal List<T> Read<T>(string text, Func<SqliteDataReader, T> read, params ReadOnlySpan<(string, object)> values)
    {
        lock (door)
        {
            using var command = Prepare(text, values);
            using var row = command.ExecuteReader();
            var found = new List<T>();
            while (row.Read())
                found.Add(read(row));
            return found;
        }
    }

    SqliteCommand Prepare(string text, ReadOnlySpan<(string Name, object Value)> values)
    {
        var command = connection.CreateCommand();
        command.CommandText = text;
        foreach (var (name, value) in values)
            command.Parameters.AddWithValue(name, value);
        return command;
    }
}
