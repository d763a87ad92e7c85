/*
 * Carries the damage of a player's vehicle between its stored record and the one in the scene. The
 * constructor puts the stored health and part strengths onto the scene's vehicle; Note later
 * writes the current ones back into the same Info object. Empty lists in Info mean undamaged.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// One that stands outside its garage, and what is kept of it.
sealed class OwnVehicle
{
    internal OwnVehicle(ulong role, PlayerVehicleProto all, PersonalVehicleInfo info, Vehicle vehicle, Dictionary<int, VehiclePart> parts)
    {
        (Role, All, Info, Vehicle) = (role, all, info, vehicle);
        vehicle.Tell(update => update.BaseInfo = info.BaseInfo);
        vehicle.Tell(update => update.OwnerInfo = new VehicleOwnerProto { OwnerRole = role, VehicleUnique = info.UniqueId });
        // Harm is the difference to the stored health: with 1000 now and 400 stored, it is 600.
        if (info.Attributes.Count > 0)
            vehicle.Vitals.Hurt(new Harm(HarmKind.Crash, vehicle.Vitals.Health - info.Attributes[0].CurrentValue));
        foreach (var part in info.PartList)
            vehicle.Weaken(part.CfgId, part.NowHp, parts.GetValueOrDefault(part.CfgId)?.maxHp ?? 0);
    }

    internal ulong Role { get; }

    /// All that its owner has.
    internal PlayerVehicleProto All { get; }

    internal PersonalVehicleInfo Info { get; }

    internal Vehicle Vehicle { get; }

    /// How it is now. True when that has changed.
    internal bool Note()
    {
        var (vitals, parts) = (Vehicle.Vitals, Vehicle.State.VehicleStatus!.PartList);
        var health = Info.Attributes.Count > 0 ? Info.Attributes[0].CurrentValue : vitals.Most;
        // A whole vehicle's parts count as 0 to match the empty stored list; otherwise an
        // undamaged one would be reported as changed on each call.
        if (health == vitals.Health
            && Info.PartList.Sum(static part => part.NowHp) == (vitals.IsWhole ? 0 : parts.Sum(static part => part.NowHp)))
            return false;
        Info.IsDead = vitals.IsDead;
        // Cleared first, because entry 0 is what gets read back as the health.
        Info.Attributes.Clear();
        if (!vitals.IsWhole)
            Info.Attributes.Add(Vitals.Attribute(ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, vitals.Health));
        Info.PartList.Clear();
        if (!vitals.IsWhole)
            foreach (var part in parts)
                Info.PartList.Add(new VehiclePartProto { CfgId = part.CfgId, NowHp = part.NowHp });
        return true;
    }
}
