using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Veyra.Server.Accounts;

/// <summary>
/// The SQLite file with everything that outlives the server. Safe for any thread: one writes and one reads at a time, without waiting for
/// each other.
/// </summary>
sealed class Database : IDisposable
{
    /// <summary>
    /// SQL scripts, each of which brings the file to its next version. Never change one that has been released: add a new one at the end.
    /// </summary>
    static readonly string[] upgrades =
    [
        """
        CREATE TABLE IF NOT EXISTS accounts
            (id INTEGER PRIMARY KEY AUTOINCREMENT, union_id TEXT NOT NULL UNIQUE, key_hash BLOB NOT NULL, access_hash BLOB);
        CREATE TABLE IF NOT EXISTS roles
            (id INTEGER PRIMARY KEY AUTOINCREMENT, account_id INTEGER NOT NULL REFERENCES accounts(id),
            name TEXT NOT NULL UNIQUE COLLATE NOCASE, gender INTEGER NOT NULL, parts BLOB NOT NULL,
            x REAL NOT NULL, y REAL NOT NULL, z REAL NOT NULL, yaw REAL NOT NULL);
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
        """
        CREATE TABLE follows
            (account_id INTEGER NOT NULL, followed_id INTEGER NOT NULL, PRIMARY KEY (account_id, followed_id)) WITHOUT ROWID;
        """,
        "ALTER TABLE accounts ADD COLUMN spent_hash BLOB;",
        """
        CREATE TABLE things (shelf TEXT NOT NULL, owner INTEGER NOT NULL, thing BLOB NOT NULL, PRIMARY KEY (shelf, owner)) WITHOUT ROWID;
        INSERT INTO things SELECT 'belongings', id, belongings FROM roles WHERE belongings IS NOT NULL;
        ALTER TABLE roles DROP COLUMN belongings;
        """,
        // Old names may look alike, so the column isn't unique. A role that still stands at the first spawn point has never entered the
        // city.
        """
        ALTER TABLE roles ADD COLUMN likeness TEXT NOT NULL DEFAULT '';
        UPDATE roles SET likeness = likeness(name);
        CREATE INDEX roles_by_likeness ON roles (likeness);
        ALTER TABLE roles ADD COLUMN has_arrived INTEGER NOT NULL DEFAULT 0;
        UPDATE roles SET has_arrived = 1 WHERE abs(x + 172.4) > 0.01 OR abs(z + 222) > 0.01;
        """,
        """
        ALTER TABLE roles ADD COLUMN scene INTEGER NOT NULL DEFAULT 1;
        ALTER TABLE roles ADD COLUMN city_x REAL NOT NULL DEFAULT 0;
        ALTER TABLE roles ADD COLUMN city_y REAL NOT NULL DEFAULT 0;
        ALTER TABLE roles ADD COLUMN city_z REAL NOT NULL DEFAULT 0;
        """,
        // Private messages between two roles; low and high are their ids.
        """
        CREATE TABLE lines
            (stamp INTEGER PRIMARY KEY, low INTEGER NOT NULL, high INTEGER NOT NULL, sender INTEGER NOT NULL, text TEXT NOT NULL);
        CREATE INDEX lines_of_two ON lines (low, high, stamp);
        CREATE INDEX lines_of_high ON lines (high);
        CREATE TABLE readings (role INTEGER NOT NULL, other INTEGER NOT NULL, stamp INTEGER NOT NULL, PRIMARY KEY (role, other))
            WITHOUT ROWID;
        """,
        """
        ALTER TABLE roles ADD COLUMN scene_owner INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE roles ADD COLUMN scene_which INTEGER NOT NULL DEFAULT 0;
        """,
        // Newer versions treat more letters as the same, so the column that compares names is computed again.
        "UPDATE roles SET likeness = likeness(name);",
        // Rows from before this version are protocol messages, which is format 0.
        "ALTER TABLE things ADD COLUMN format INTEGER NOT NULL DEFAULT 0;",
    ];

    /// <summary>Tick count in milliseconds at which the last disk fault was logged.</summary>
    static long lastWarning = -60_001;

    /// <summary>Held while the writing connection is used.</summary>
    readonly Lock writing = new();

    /// <summary>Held while the reading connection is used.</summary>
    readonly Lock reading = new();

    /// <summary>Held while the searching connection is used.</summary>
    readonly Lock glass = new();
    readonly SqliteConnection writer, reader, searcher;

    internal Database(string file)
    {
        try
        {
            if (File.Exists(file))
                Check(file);
            writer = Open(file, SqliteOpenMode.ReadWriteCreate);
            // Other users of this machine must not read the file.
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite);
            // With FULL, committed changes survive a power cut.
            Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;");
            Upgrade(file);
            reader = Open(file, SqliteOpenMode.ReadOnly);
            searcher = Open(file, SqliteOpenMode.ReadOnly);
        }
        catch (SqliteException fault)
        {
            reader?.Dispose();
            writer?.Dispose();
            throw new IOException($"{file} can't be used. {fault.Message}", fault);
        }
        SavedThings = new(this, Write);
    }

    /// <summary>
    /// Name of the shelf for the outfits of roles. They are stored in the table of roles, but written together with the other shelves.
    /// </summary>
    internal const string Looks = "looks";

    internal SavedThings SavedThings { get; }

    public void Dispose()
    {
        SavedThings.Dispose();
        searcher.Dispose();
        reader.Dispose();
        writer.Dispose();
    }

    /// <summary>Runs all writes of <paramref name="write"/> in one transaction.</summary>
    internal void Together(Action write)
    {
        lock (writing)
        {
            Run("BEGIN");
            try
            {
                write();
                Run("COMMIT");
            }
            catch
            {
                Undo();
                throw;
            }
        }
    }

    /// <summary>
    /// Runs a statement and returns the number of changed rows. Throws a RefusedException, which the player reads, if the disk is full or
    /// broken.
    /// </summary>
    internal int Run(string text, params ReadOnlySpan<(string, object)> values)
    {
        lock (writing)
        {
            using var command = Prepare(writer, text, values);
            try
            {
                return command.ExecuteNonQuery();
            }
            catch (SqliteException fault) when (IsOfDisk(fault))
            {
                throw Refuse(fault);
            }
        }
    }

    /// <summary>Runs a statement whose change may get lost. Returns false if the disk didn't take it.</summary>
    internal bool TryRun(string text, params ReadOnlySpan<(string, object)> values)
    {
        try
        {
            Run(text, values);
            return true;
        }
        catch (RefusedException)
        {
            return false;
        }
    }

    internal List<T> Read<T>(string text, Func<SqliteDataReader, T> read, params ReadOnlySpan<(string, object)> values)
    {
        lock (reading)
            return Read(reader, text, read, values);
    }

    /// <summary>
    /// Runs a statement that takes long, such as a search through a whole table. Only other searches wait for it. The result may lack
    /// changes that aren't written yet.
    /// </summary>
    internal List<T> Search<T>(string text, Func<SqliteDataReader, T> read, params ReadOnlySpan<(string, object)> values)
    {
        lock (glass)
            return Read(searcher, text, read, values);
    }

    /// <summary>Runs a statement on the writing connection and returns the rows that it yields.</summary>
    internal List<T> Change<T>(string text, Func<SqliteDataReader, T> read, params ReadOnlySpan<(string, object)> values)
    {
        lock (writing)
            return Read(writer, text, read, values);
    }

    /// <summary>Runs <paramref name="act"/> while no other thread is reading.</summary>
    internal T BetweenReadings<T>(Func<T> act)
    {
        lock (reading)
            return act();
    }

    internal SavedThing? Find(string shelf, ulong owner) => SavedThings.Find((shelf, owner))
        ?? Read("SELECT thing, format FROM things WHERE shelf = $shelf AND owner = $owner",
            static row => new SavedThing((byte[])row[0], row.GetInt32(1)), ("$shelf", shelf), ("$owner", owner)).FirstOrDefault();

    void Write((string Shelf, ulong Owner) place, SavedThing thing)
    {
        if (place.Shelf == Looks)
            Run("UPDATE roles SET parts = $thing WHERE id = $owner", ("$owner", place.Owner), ("$thing", thing.Bytes));
        else
            Run("INSERT OR REPLACE INTO things (shelf, owner, thing, format) VALUES ($shelf, $owner, $thing, $format)",
                ("$shelf", place.Shelf), ("$owner", place.Owner), ("$thing", thing.Bytes), ("$format", thing.Format));
    }

    static List<T> Read<T>(SqliteConnection connection, string text, Func<SqliteDataReader, T> read,
        ReadOnlySpan<(string, object)> values)
    {
        using var command = Prepare(connection, text, values);
        try
        {
            using var row = command.ExecuteReader();
            var found = new List<T>();
            while (row.Read())
                found.Add(read(row));
            return found;
        }
        catch (SqliteException fault) when (IsOfDisk(fault))
        {
            throw Refuse(fault);
        }
    }

    /// <summary>Rolls the transaction back. After some faults SQLite has done so already, and reports an error.</summary>
    void Undo()
    {
        try
        {
            Run("ROLLBACK");
        }
        catch (SqliteException)
        {
        }
    }

    void Upgrade(string file)
    {
        var version = (int)Change("PRAGMA user_version", static row => row.GetInt64(0))[0];
        if (version > upgrades.Length)
            throw new IOException($"{file} was written by a newer server.");
        for (; version < upgrades.Length; version++)
            Run($"BEGIN; {upgrades[version]} PRAGMA user_version = {version + 1}; COMMIT;");
    }

    static SqliteCommand Prepare(SqliteConnection connection, string text, ReadOnlySpan<(string Name, object Value)> values)
    {
        var command = connection.CreateCommand();
        command.CommandText = text;
        foreach (var (name, value) in values)
            command.Parameters.AddWithValue(name, value is ulong number ? (long)number : value);
        return command;
    }

    static SqliteConnection Open(string file, SqliteOpenMode mode)
    {
        var way = new SqliteConnectionStringBuilder { DataSource = file, Mode = mode, Pooling = false };
        var connection = new SqliteConnection(way.ToString());
        connection.Open();
        connection.CreateFunction("likeness", (string name) => NameRules.Likeness(name), isDeterministic: true);
        return connection;
    }

    /// <summary>
    /// Throws if the file is damaged: a server that runs on it would refuse every login and spoil data that can still be saved.
    /// </summary>
    static void Check(string file)
    {
        using var connection = Open(file, SqliteOpenMode.ReadOnly);
        using var command = new SqliteCommand("PRAGMA quick_check(1)", connection);
        if (command.ExecuteScalar() is string and not "ok" and var fault)
            throw new IOException($"{file} is damaged: {fault}. Restore a copy, or move the file away to start with an empty one.");
    }

    /// <summary>Tells whether the disk is full, broken or read-only.</summary>
    static bool IsOfDisk(SqliteException fault) => fault.SqliteErrorCode is raw.SQLITE_FULL or raw.SQLITE_IOERR or raw.SQLITE_READONLY;

    /// <summary>Returns the exception for the player, and logs the fault at most once a minute.</summary>
    static RefusedException Refuse(SqliteException fault)
    {
        const long minute = 60_000;
        var now = Environment.TickCount64;
        if (Interlocked.Read(ref lastWarning) is var last && now - last > minute
            && Interlocked.CompareExchange(ref lastWarning, now, last) == last)
            Log.Warning($"Changes can't be written to the disk: {fault.Message}");
        return new RefusedException($"The change can't be saved now: {fault.Message}", Refusal.NothingKept);
    }
}
