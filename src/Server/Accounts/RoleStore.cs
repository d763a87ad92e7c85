using System.Numerics;
using System.Runtime.InteropServices;
using Microsoft.Data.Sqlite;
using Veyra.NetModule;

namespace Veyra.Server.Accounts;

/// The roles of all accounts, and what each of them owns.
sealed class RoleStore(Database database)
{
    const string Columns = "id, account_id, name, gender, model, voice_age, voice_tone, parts, x, y, z, yaw";

    readonly Lock writing = new();
    readonly Dictionary<ulong, Role> changed = [];

    /// The oldest first.
    internal List<Role> Of(ulong account)
    {
        Write();
        return database.Read($"SELECT {Columns} FROM roles WHERE account_id = $account ORDER BY id", Read, ("$account", (long)account));
    }

    /// The one that the account played last; null before its first.
    internal Role? Current(ulong account)
    {
        Write();
        return database.Read($"SELECT {Columns} FROM roles WHERE account_id = $account ORDER BY id = (SELECT role_id FROM accounts WHERE id = $account) DESC, id DESC LIMIT 1",
            Read, ("$account", (long)account)).FirstOrDefault();
    }

    internal void Choose(Role role) =>
        database.Run("UPDATE accounts SET role_id = $role WHERE id = $account", ("$role", (long)role.Id), ("$account", (long)role.AccountId));

    /// Null when somebody has the name already.
    internal Role? Create(Role role)
    {
        var made = database.Read("""
            INSERT OR IGNORE INTO roles (account_id, name, gender, model, voice_age, voice_tone, parts, x, y, z, yaw)
            VALUES ($account, $name, $gender, $model, $age, $tone, $parts, $x, $y, $z, $yaw) RETURNING id
            """, static row => (ulong)row.GetInt64(0),
            ("$account", (long)role.AccountId), ("$name", role.Name), ("$gender", role.Gender), ("$model", role.Model), ("$age", role.Voice.Age), ("$tone", role.Voice.Tone),
            ("$parts", Bytes(role)), ("$x", role.Place.X), ("$y", role.Place.Y), ("$z", role.Place.Z), ("$yaw", role.Turn.Y));
        if (made is not [var id])
            return null;
        role = role with { Id = id };
        Save(role, NewBelongings());
        return role;
    }

    /// Notes where he is and what he wears, without waiting for the disk.
    internal void Save(Role role)
    {
        lock (changed)
            changed[role.Id] = role;
    }

    /// All that was noted.
    internal void Write()
    {
        lock (writing)
        {
            Role[] roles;
            lock (changed)
            {
                roles = [.. changed.Values];
                changed.Clear();
            }
            if (roles.Length == 0)
                return;
            try
            {
                database.Together(() => Array.ForEach(roles, Write));
            }
            catch
            {
                // The disk may be full just now. What has come since is newer.
                lock (changed)
                    foreach (var role in roles)
                        changed.TryAdd(role.Id, role);
                throw;
            }
        }
    }

    void Write(Role role) =>
        database.Run("UPDATE roles SET parts = $parts, x = $x, y = $y, z = $z, yaw = $yaw WHERE id = $id", ("$parts", Bytes(role)),
            ("$x", role.Place.X), ("$y", role.Place.Y), ("$z", role.Place.Z), ("$yaw", role.Turn.Y), ("$id", (long)role.Id));

    /// Money, bags and wheels, as the client knows them.
    internal UserDataProto BelongingsOf(Role role)
    {
        if (database.Read("SELECT belongings FROM roles WHERE id = $id", static row => row[0] as byte[], ("$id", (long)role.Id)) is not [{ } bytes])
            return NewBelongings();
        var belongings = new UserDataProto();
        if (belongings.Unmarshal(bytes, 0, bytes.Length) != 0)
            throw new IOException($"The belongings of role {role.Id} can't be read.");
        return belongings;
    }

    internal void Save(Role role, UserDataProto belongings) =>
        database.Run("UPDATE roles SET belongings = $belongings WHERE id = $id", ("$belongings", belongings.Marshal()), ("$id", (long)role.Id));

    static UserDataProto NewBelongings()
    {
        const int cash = 1, hundredths = 100, firstWheel = 1;
        return new UserDataProto
        {
            WalletInfo = new WalletProto { MoneyList = { new MoneyProto { MoneyType = cash, Quantity = 500 * hundredths } } },
            BackpackInfo = new BackpackProto { MaxSize = 40 },
            CommonWheel = new CommonWheelCompProto { WheelList = { new CommonWheelProto { WheelCfgId = firstWheel } } },
        };
    }

    static Role Read(SqliteDataReader row) => new((ulong)row.GetInt64(0), (ulong)row.GetInt64(1), row.GetString(2), row.GetInt32(3))
    {
        Model = row.GetInt32(4),
        Voice = (row.GetInt32(5), row.GetInt32(6)),
        Parts = MemoryMarshal.Cast<byte, (int, int)>((byte[])row[7]).ToArray(),
        Place = new Vector3(row.GetFloat(8), row.GetFloat(9), row.GetFloat(10)),
        Turn = new Vector3(0, row.GetFloat(11), 0),
    };

    static byte[] Bytes(Role role) => MemoryMarshal.AsBytes(role.Parts.AsSpan()).ToArray();
}
