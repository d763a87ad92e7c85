using System.Text;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

/// Tables with a few clothes, as the builder writes them.
static class Cloakroom
{
    internal const int Top = 14, Hat = 13;

    /// Free for women, for men, for all, and one that nobody is given.
    internal const int Shirt = 1, MansShirt = 2, Hood = 3, Crown = 4;

    /// For each slot a thing that fits everybody.
    internal static int Anything(int slot) => 100 + slot;

    internal static ServerOptions WithClothes(this ServerOptions options)
    {
        var folder = Directory.CreateDirectory(Path.Combine(options.DataFolder, "packages")).FullName;
        using (var parts = Open(folder, Veyra.Config.AvatarPart.GetFileName()))
        {
            Part(parts, Shirt, Top, gender: 2, isFree: true);
            Part(parts, MansShirt, Top, gender: 1, isFree: true);
            Part(parts, Hood, Hat, gender: 0, isFree: true);
            Part(parts, Crown, Hat, gender: 0, isFree: false);
            for (var slot = 0; slot < 64; slot++)
                Part(parts, Anything(slot), slot, gender: 0, isFree: true);
        }
        using (var slots = Open(folder, AvatarPartCfg.GetFileName()))
            foreach (var slot in new[] { Top, Hat })
            {
                slots.Write(slot);
                slots.Write(0);
                Text(slots, 0);
                Places(slots, 1);
                Text(slots, 0);
                Places(slots, 2);
                Text(slots, 0);
                slots.Write(0);
                slots.Write(slot == Hat);
            }
        return options with { PackageFolder = folder };
    }

    internal static Avatar Wearing(ulong role, params (int Slot, int Part)[] clothes)
    {
        var avatar = new Avatar { AvatarId = role };
        foreach (var (slot, part) in clothes)
            avatar.PartList.Add(new Veyra.Protocol.AvatarPart { PartId = slot, ItemId = part });
        return avatar;
    }

    static BinaryWriter Open(string folder, string name) => new(File.Create(Path.Combine(folder, name)), Encoding.UTF8);

    static void Part(BinaryWriter table, int id, int slot, int gender, bool isFree)
    {
        table.Write(id);
        Text(table, 0);
        table.Write(slot);
        table.Write(0);
        Text(table, 3);
        table.Write(gender);
        table.Write(isFree);
        Places(table, 3);
        Text(table, 2);
    }

    /// One empty text, and so many more.
    static void Text(BinaryWriter table, int more)
    {
        for (var i = 0; i <= more; i++)
            table.Write(0);
    }

    static void Places(BinaryWriter table, int count) => table.Write(new byte[count * 12]);
}
