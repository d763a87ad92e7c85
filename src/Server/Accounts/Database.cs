using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Veyra.Server.Accounts;

/// The one file that outlives the server. Any thread may ask. One at a time writes and one at a time reads, and they don't wait for
/// each other.
sealed class Database : IDisposable
{
    /// Each brings a file to the next version. They stand as they are: what comes later is added below.
    static readonly string[] upgrades =
    [
        """
        CREATE TABLE IF NOT EXISTS accounts
            (id INTEGER PRIMARY KEY AUTOINCREMENT, union_id TEXT NOT NULL UNIQUE, key_hash BLOB NOT NULL, access_hash BLOB);
        CREATE TABLE IF NOT EXISTS roles
            (id INTEGER PRIMARY KEY AUTOINCREMENT, account_id INTEGER NOT NULL REFERENCES accounts(id),
            name TEXT NOT NULL UNIQUE COLLATE NOCASE, gender INTEGER NOT NULL, parts BLOB NOT NULL, x REAL NOT NULL, y REAL NOT NULL, z REAL NOT NULL, yaw REAL NOT NULL);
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
        // Names of before may look alike, so the column isn't unique. Who still stood at the first place had never gone anywhere.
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
        // What two roles have written to each other; low and high are their numbers.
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
        // More letters count as alike.
        "UPDATE roles SET likeness = likeness(name);",
        // What was there before are messages, which is format 0.
        "ALTER TABLE things ADD COLUMN format INTEGER NOT NULL DEFAULT 0;",
    ];

    static long lastWarning = -60_001;

    readonly Lock pen = new(), lamp = new();
    readonly SqliteConnection writer, reader;

    internal Database(string file)
    {
        try
        {
            if (File.Exists(file))
                Check(file);
            writer = Open(file, SqliteOpenMode.ReadWriteCreate);
            // Other users of this machine have no business in it.
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite);
            // What is written outlasts a power cut, too.
            Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;");
            Upgrade(file);
            reader = Open(file, SqliteOpenMode.ReadOnly);
        }
        catch (SqliteException fault)
        {
            writer?.Dispose();
            throw new IOException($"{file} can't be used. {fault.Message}", fault);
        }
        Things = new(this, Write);
    }

    /// The shelf of what roles look like. It lies in their rows, but is written together with what belongs to them.
    internal const string Looks = "looks";

    internal Things Things { get; }

    public void Dispose()
    {
        Things.Dispose();
        reader.Dispose();
        writer.Dispose();
    }

    /// All that is written on the way becomes true at once, or nothing of it.
    internal void Together(Action write)
    {
        lock (pen)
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

    /// The number of rows that changed. Refuses, with a word to the player, what the disk doesn't take.
    internal int Run(string text, params ReadOnlySpan<(string, object)> values)
    {
        lock (pen)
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

    /// For what may get lost. False when it does.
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
        lock (lamp)
            return Read(reader, text, read, values);
    }

    /// For who writes and wants to know what has become of it.
    internal List<T> Change<T>(string text, Func<SqliteDataReader, T> read, params ReadOnlySpan<(string, object)> values)
    {
        lock (pen)
            return Read(writer, text, read, values);
    }

    /// While nobody else has a row in hand.
    internal T BetweenReadings<T>(Func<T> act)
    {
        lock (lamp)
            return act();
    }

    internal SavedThing? Find(string shelf, ulong owner) => Things.Find((shelf, owner))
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

    /// After some faults the file has already undone it all.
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

    /// A server on a damaged file would let nobody in, and spoil what can still be saved.
    static void Check(string file)
    {
        using var connection = Open(file, SqliteOpenMode.ReadOnly);
        using var command = new SqliteCommand("PRAGMA quick_check(1)", connection);
        if (command.ExecuteScalar() is string and not "ok" and var fault)
            throw new IOException($"{file} is damaged: {fault}. Put back a copy, or move it away and begin anew.");
    }

    /// Full, broken, or not to be written to.
    static bool IsOfDisk(SqliteException fault) => fault.SqliteErrorCode is raw.SQLITE_FULL or raw.SQLITE_IOERR or raw.SQLITE_READONLY;

    /// The log hears of it once a minute.
    static RefusedException Refuse(SqliteException fault)
    {
        const long minute = 60_000;
        var now = Environment.TickCount64;
        if (Interlocked.Read(ref lastWarning) is var last && now - last > minute
            && Interlocked.CompareExchange(ref lastWarning, now, last) == last)
            Log.Warning($"The disk doesn't take what players do: {fault.Message}");
        return new RefusedException($"This can't be kept now: {fault.Message}", Refusal.NothingKept);
    }
}
