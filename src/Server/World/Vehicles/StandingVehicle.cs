using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>A player's vehicle in a scene, and its last stored damage.</summary>
sealed class StandingVehicle
{
    /// <param name="role">The owner.</param>
    /// <param name="own">The vehicle as it was when it last stood somewhere.</param>
    /// <param name="vehicle">The new one in the scene. It gets the same damage.</param>
    /// <param name="parts">The table VehiclePart.</param>
    internal StandingVehicle(ulong role, OwnedVehicle own, Vehicle vehicle, Dictionary<int, VehiclePart> parts)
    {
        (Role, Number, Damage, Vehicle) = (role, own.Number, own.Damage, vehicle);
        vehicle.Tell(update => update.BaseInfo = GoodsMessages.Write(own).BaseInfo);
        vehicle.Tell(update => update.OwnerInfo = new VehicleOwnerProto { OwnerRole = role, VehicleUnique = own.Number });
        if (own.Damage is not { } damage)
            return;
        vehicle.Vitals.Hurt(new Harm(HarmKind.Crash, vehicle.Vitals.Health - damage.Health));
        foreach (var (part, strength) in damage.Parts)
            if (parts.TryGetValue(part, out var row))
                vehicle.Weaken(row, strength);
    }

    internal ulong Role { get; }

    /// <summary>Number of the vehicle among the owner's goods.</summary>
    internal uint Number { get; }

    internal Vehicle Vehicle { get; }

    /// <summary>Null if the vehicle is undamaged.</summary>
    internal VehicleDamage? Damage { get; private set; }

    /// <summary>Updates Damage. Returns false if it hasn't changed.</summary>
    internal bool Note()
    {
        var (vitals, parts) = (Vehicle.Vitals, Vehicle.State.VehicleStatus!.PartList);
        if ((Damage?.Health ?? vitals.Most) == vitals.Health
            && (Damage?.Parts.Sum(static part => part.Strength) ?? 0) == (vitals.IsWhole ? 0 : parts.Sum(static part => part.NowHp)))
            return false;
        Damage = vitals.IsWhole ? null : new VehicleDamage(vitals.Health, vitals.IsDead,
            [.. parts.Select(static part => new PartStrength(part.CfgId, part.NowHp))]);
        return true;
    }
}
