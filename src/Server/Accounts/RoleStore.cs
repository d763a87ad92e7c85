using System.Runtime.InteropServices;
using Microsoft.Data.Sqlite;

namespace Veyra.Server.Accounts;

/// <summary>Stores the roles of all accounts.</summary>
sealed class RoleStore
{
    const string Columns =
        "id, account_id, name, gender, model, voice_age, voice_tone, parts, x, y, z, yaw, has_arrived, "
        + "scene, city_x, city_y, city_z, scene_owner, scene_which";

    readonly Database database;

    /// <summary>Latest positions that aren't in the database yet, by role.</summary>
    readonly Waiting<ulong, Role> moved;

    internal RoleStore(Database database)
    {
        this.database = database;
        moved = new(database, Write);
    }

    /// <summary>Throws if the account has no such role.</summary>
    internal Role Of(ulong account, ulong id) =>
        Of(account).Find(own => own.Id == id) ?? throw new RefusedException("The account has no such role.");

    /// <summary>Returns all roles of an account, the oldest first.</summary>
    internal List<Role> Of(ulong account) =>
        database.Read($"SELECT {Columns} FROM roles WHERE account_id = $account ORDER BY id", Read, ("$account", account));

    internal Role? Find(ulong id) =>
        database.Read($"SELECT {Columns} FROM roles WHERE id = $id", Read, ("$id", id)).FirstOrDefault();

    /// <summary>Finds roles by a part of the name, or by the complete number of the account.</summary>
    internal List<Role> Search(string word, int most) => [.. database.Search("""
        SELECT id FROM roles WHERE instr(likeness, likeness($word)) > 0 OR account_id = $number ORDER BY length(name), name LIMIT $most
        """, static row => (ulong)row.GetInt64(0),
        ("$word", word), ("$number", ulong.TryParse(word, out var number) ? number : 0), ("$most", most)).Select(Find).OfType<Role>()];

    /// <summary>Returns the role that the account played last, or its newest one if it hasn't played yet. Null if it has none.</summary>
    internal Role? Current(ulong account)
    {
        const string last = "(SELECT role_id FROM accounts WHERE id = $account)";
        return database.Read($"SELECT {Columns} FROM roles WHERE account_id = $account ORDER BY id = {last} DESC, id DESC LIMIT 1",
            Read, ("$account", account)).FirstOrDefault();
    }

    internal void Choose(Role role) =>
        database.TryRun("UPDATE accounts SET role_id = $role WHERE id = $account", ("$role", role.Id), ("$account", role.AccountId));

    /// <summary>Returns null if the name, or one that looks like it, is taken.</summary>
    internal Role? Create(Role role)
    {
        var made = database.Change("""
            INSERT OR IGNORE INTO roles (account_id, name, likeness, gender, model, voice_age, voice_tone, parts, x, y, z, yaw)
            SELECT $account, $name, likeness($name), $gender, $model, $age, $tone, $parts, $x, $y, $z, $yaw
            WHERE NOT EXISTS (SELECT 1 FROM roles WHERE likeness = likeness($name)) RETURNING id
            """, static row => (ulong)row.GetInt64(0),
            ("$account", role.AccountId), ("$name", role.Name), ("$gender", role.Gender), ("$model", role.Model),
            ("$age", role.Voice.Age), ("$tone", role.Voice.Tone), ("$parts", Bytes(role.Parts)),
            ("$x", role.Place.X), ("$y", role.Place.Y), ("$z", role.Place.Z), ("$yaw", role.Turn.Y));
        return made is [var id] ? role with { Id = id } : null;
    }

    internal void Dress(ulong id, (int, int)[] parts) => database.SavedThings.Put((Database.Looks, id), new(Bytes(parts), Format: 0));

    /// <summary>Remembers the player's position. It reaches the disk at the next call of Write.</summary>
    internal void Save(Role role) => moved.Put(role.Id, role);

    /// <summary>Writes all remembered positions to the database.</summary>
    internal void Write() => moved.Write();

    void Write(ulong id, Role role) =>
        database.Run("""
            UPDATE roles SET x = $x, y = $y, z = $z, yaw = $yaw, has_arrived = $arrived,
                scene = $scene, scene_owner = $owner, scene_which = $which, city_x = $cityX, city_y = $cityY, city_z = $cityZ
            WHERE id = $id
            """,
            ("$x", role.Place.X), ("$y", role.Place.Y), ("$z", role.Place.Z), ("$yaw", role.Turn.Y), ("$arrived", role.HasArrived),
            ("$scene", role.Scene.Number), ("$owner", role.Scene.Owner), ("$which", role.Scene.Which),
            ("$cityX", role.LeftCityAt.X), ("$cityY", role.LeftCityAt.Y), ("$cityZ", role.LeftCityAt.Z), ("$id", id));

    Role Read(SqliteDataReader row)
    {
        var role = new Role((ulong)row.GetInt64(0), (ulong)row.GetInt64(1), row.GetString(2), row.GetInt32(3))
        {
            Model = row.GetInt32(4),
            Voice = (row.GetInt32(5), row.GetInt32(6)),
            Parts = MemoryMarshal.Cast<byte, (int, int)>(database.SavedThings.Find((Database.Looks, (ulong)row.GetInt64(0)))?.Bytes
                ?? (byte[])row[7]).ToArray(),
            Place = new Vector3(row.GetFloat(8), row.GetFloat(9), row.GetFloat(10)),
            Turn = new Vector3(0, row.GetFloat(11), 0),
            HasArrived = row.GetBoolean(12),
            Scene = new(row.GetInt32(13), (ulong)row.GetInt64(17), row.GetInt32(18)),
            LeftCityAt = new Vector3(row.GetFloat(14), row.GetFloat(15), row.GetFloat(16)),
        };
        return moved.Find(role.Id) is not { } newer ? role : role with
        {
            Place = newer.Place, Turn = newer.Turn, HasArrived = newer.HasArrived, Scene = newer.Scene, LeftCityAt = newer.LeftCityAt,
        };
    }

    static byte[] Bytes((int, int)[] parts) => MemoryMarshal.AsBytes(parts.AsSpan()).ToArray();
}
