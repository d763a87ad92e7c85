using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;

namespace Veyra.Server.Accounts;

/// Accounts and their roles, in one file. Of keys and tokens it holds only hashes.
sealed class AccountStore : IDisposable
{
    const string Tables = """
        CREATE TABLE IF NOT EXISTS accounts (id INTEGER PRIMARY KEY AUTOINCREMENT, union_id TEXT NOT NULL UNIQUE, key_hash BLOB NOT NULL, access_hash BLOB);
        CREATE TABLE IF NOT EXISTS roles (id INTEGER PRIMARY KEY AUTOINCREMENT, account_id INTEGER NOT NULL REFERENCES accounts(id), name TEXT NOT NULL UNIQUE COLLATE NOCASE,
            gender INTEGER NOT NULL, parts BLOB NOT NULL, x REAL NOT NULL, y REAL NOT NULL, z REAL NOT NULL, yaw REAL NOT NULL);
        """;

    readonly Lock door = new();
    readonly SqliteConnection database;

    internal AccountStore(string file)
    {
        database = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        database.Open();
        // Other users of this machine have no business in it.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;");
        Run(Tables);
    }

    public void Dispose() => database.Dispose();

    /// The account of this union id, made at the first login. Null when the key is not the one of that day.
    internal ulong? Login(string unionId, string key)
    {
        lock (door)
        {
            Run("INSERT OR IGNORE INTO accounts (union_id, key_hash) VALUES ($union, $key)", ("$union", unionId), ("$key", Hash(key)));
            using var row = Read("SELECT id, key_hash FROM accounts WHERE union_id = $union", ("$union", unionId));
            return row.Read() && CryptographicOperations.FixedTimeEquals((byte[])row[1], Hash(key)) ? (ulong)row.GetInt64(0) : null;
        }
    }

    /// For the next start. The one before ends.
    internal string RenewAccessToken(ulong account)
    {
        var token = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        lock (door)
            Run("UPDATE accounts SET access_hash = $hash WHERE id = $id", ("$hash", Hash(token)), ("$id", (long)account));
        return token;
    }

    internal bool HasAccessToken(ulong account, string token)
    {
        lock (door)
        {
            using var row = Read("SELECT access_hash FROM accounts WHERE id = $id", ("$id", (long)account));
            return row.Read() && row[0] is byte[] hash && CryptographicOperations.FixedTimeEquals(hash, Hash(token));
        }
    }

    internal List<Role> RolesOf(ulong account)
    {
        var roles = new List<Role>();
        lock (door)
        {
            using var row = Read("SELECT id, name, gender, parts, x, y, z, yaw FROM roles WHERE account_id = $account ORDER BY id", ("$account", (long)account));
            while (row.Read())
                roles.Add(new Role((ulong)row.GetInt64(0), account, row.GetString(1), row.GetInt32(2))
                {
                    Parts = MemoryMarshal.Cast<byte, (int, int)>((byte[])row[3]).ToArray(),
                    Place = new Vector3(row.GetFloat(4), row.GetFloat(5), row.GetFloat(6)),
                    Turn = new Vector3(0, row.GetFloat(7), 0),
                });
        }
        return roles;
    }

    /// Null when somebody has the name already.
    internal Role? Create(Role role)
    {
        lock (door)
        {
            if (Run("INSERT OR IGNORE INTO roles (account_id, name, gender, parts, x, y, z, yaw) VALUES ($account, $name, $gender, $parts, $x, $y, $z, $yaw)",
                ("$account", (long)role.AccountId), ("$name", role.Name), ("$gender", role.Gender), ("$parts", Bytes(role)),
                ("$x", role.Place.X), ("$y", role.Place.Y), ("$z", role.Place.Z), ("$yaw", role.Turn.Y)) == 0)
                return null;
            using var row = Read("SELECT last_insert_rowid()");
            row.Read();
            return role with { Id = (ulong)row.GetInt64(0) };
        }
    }

    internal void Save(Role role)
    {
        lock (door)
            Run("UPDATE roles SET parts = $parts, x = $x, y = $y, z = $z, yaw = $yaw WHERE id = $id", ("$parts", Bytes(role)),
                ("$x", role.Place.X), ("$y", role.Place.Y), ("$z", role.Place.Z), ("$yaw", role.Turn.Y), ("$id", (long)role.Id));
    }

    static byte[] Bytes(Role role) => MemoryMarshal.AsBytes(role.Parts.AsSpan()).ToArray();

    static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));

    int Run(string text, params ReadOnlySpan<(string, object)> values)
    {
        using var command = Prepare(text, values);
        return command.ExecuteNonQuery();
    }

    SqliteDataReader Read(string text, params ReadOnlySpan<(string, object)> values) => Prepare(text, values).ExecuteReader();

    SqliteCommand Prepare(string text, ReadOnlySpan<(string Name, object Value)> values)
    {
        var command = database.CreateCommand();
        command.CommandText = text;
        foreach (var (name, value) in values)
            command.Parameters.AddWithValue(name, value);
        return command;
    }
}
