using Content.Tables;

namespace Content.Recipes;

/// <summary>
/// Checks the guns and makes no assets. It reports each gun that lacks a row in a table or a slot on the weapon wheel: such a gun would be
/// silent, invisible, weightless or impossible to draw.
/// </summary>
sealed class GunRecipe(string content) : IRecipe
{
    const string Guns = "Gun", Weapons = "Weapon", Bodies = "GunAppendix", Slots = "QuickActionSlot";

    /// <summary>Tables with a row for each gun.</summary>
    static readonly string[] ofGuns = ["GunFeature", "AudioWeapon", "AudioWeaponRemote"];

    /// <summary>Tables with a row for the item that stands for a gun in the bag.</summary>
    static readonly string[] ofItems = ["Item", "ItemBase", "ItemBaseAttribute"];

    public IEnumerable<string> Sources =>
        new[] { Guns, Weapons, Bodies, Slots }.Concat(ofGuns).Concat(ofItems).Select(TableRows.PathOf);

    public void Make(IOutput output)
    {
        var weapons = TableRows.Read(content, Weapons);
        var bodies = TableRows.Read(content, Bodies);
        var rows = ofGuns.Concat(ofItems).ToDictionary(static table => table, table => TableRows.Read(content, table));
        // Only the first flag that a slot requires matters.
        var slots = TableRows.Read(content, Slots).Values.Select(static slot => slot.Cells["requiredFlags"].Split('|')[0])
            .Where(static flag => flag != "").ToHashSet();
        foreach (var (id, gun) in TableRows.Read(content, Guns))
        {
            if (!bodies.ContainsKey(gun.Cells["defaultAppendixId"]))
                Miss(id, gun.Line, gun.Cells["defaultAppendixId"], Bodies);
            foreach (var table in ofGuns)
                if (!rows[table].ContainsKey(id))
                    Miss(id, gun.Line, id, table);
            if (!weapons.TryGetValue(id, out var weapon))
            {
                Miss(id, gun.Line, id, Weapons);
                continue;
            }
            var item = weapon.Cells["itemId"];
            foreach (var table in ofItems)
                if (!rows[table].ContainsKey(item))
                    Miss(id, gun.Line, item, table);
            if (rows["ItemBase"].TryGetValue(item, out var thing) && !thing.Cells["itemFlags"].Split('|').Any(slots.Contains))
                output.Fault(TableRows.PathOf("ItemBase"), thing.Line,
                    $"gun {id} has no slot on the weapon wheel: no row of {Slots} requires one of its itemFlags");
        }

        void Miss(string gun, int line, string row, string table) =>
            output.Fault(TableRows.PathOf(Guns), line, $"gun {gun} has no row {row} in {table}");
    }
}
