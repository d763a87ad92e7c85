using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>Finds the interactions that an object offers, depending on the flags of the object and of the player.</summary>
public static class InteractionContexts
{
    /// <summary>Radius in metres of the area around an object that defines none.</summary>
    const float UsualArea = 2;

    /// <summary>Returns the first table row whose flags match both the object and the player; null if none.</summary>
    public static InteractContextMapping? Choose(NetObject thing, PlayerController player)
    {
        if (thing.Data?.GASData?.GameplayFlags is not { } things)
            return null;
        var players = player.Data?.GASData?.GameplayFlags;
        foreach (var row in ConfigLoader.InteractContextMappingMap.Values)
            if (Fits(things, row.hostIncludeFlags, row.hostExcludeFlags) && Fits(players, row.targetIncludeFlags, row.targetExcludeFlags))
                return row;
        return null;
    }

    /// <summary>Returns true if the player stands in the right area and faces the object, as the row demands.</summary>
    public static bool IsPossible(InteractContextMapping row, NetObject thing, PlayerController player)
    {
        foreach (var flag in row.hostValidators)
            if (!Holds(flag, thing, thing.Transform, player.Transform))
                return false;
        foreach (var flag in row.targetValidators)
            if (!Holds(flag, thing, player.Transform, thing.Transform))
                return false;
        return true;
    }

    /// <summary>
    /// Returns true if all conditions of a validator flag hold between the object and the player, who can be given in either order. A
    /// condition about an area always tests whether the player is in the object's area.
    /// </summary>
    public static bool Holds(int flag, NetObject thing, Transform from, Transform to)
    {
        if (!FlagData.InteractValidatorDB.TryGetValue(flag, out var conditions))
            return true;
        foreach (var condition in conditions)
            if (condition.conditionType == InteractConditionType.IsInArea
                && !IsInArea(thing, (from == thing.Transform ? to : from).Position, condition.isInAreaParam)
                || condition.conditionType == InteractConditionType.TowardsTheObject
                && !IsTowards(from, to, condition.towardsTheObjectParam))
                return false;
        return true;
    }

    static bool Fits(Dictionary<int, int>? flags, List<int> include, List<int> exclude) =>
        FlagRules.Fits(flags, static (flags, flag) => flags?.ContainsKey(flag) == true, include, exclude);

    /// <summary>Returns true if the position is within the area. Height is ignored.</summary>
    static bool IsInArea(NetObject thing, Vector3 place, IsInAreaParam area)
    {
        var (middle, radius) = (Vector3.Zero, UsualArea);
        foreach (var point in thing.Kind?.sub_points ?? [])
            if (Array.Exists(point.flags, flag => flag.id == area.subPointFlag.id))
            {
                (middle, radius) = (point.localPosition, point.radius);
                break;
            }
        var way = thing.Transform.ToWorld(middle) - place;
        return radius > 0 && way.X * way.X + way.Z * way.Z <= radius * radius;
    }

    static bool IsTowards(Transform from, Transform to, TowardsTheObjectParam cone)
    {
        var way = to.Position - from.Position;
        if (way.Length() > cone.radius || MathF.Abs(way.Y) > cone.height)
            return false;
        way.Y = 0;
        var ahead = from.Forward with { Y = 0 };
        var lengths = way.Length() * ahead.Length();
        return lengths < 1e-3f
            || MathF.Acos(Math.Clamp(Vector3.Dot(way, ahead) / lengths, -1, 1)) * Angles.ToDegrees <= cone.angle / 2;
    }
}
