/*
 * Declares static keys whose type arguments fix the payload. DancingGirlData, for example, sends
 * DancingGirlStateChanged through the game-wide EventManager and not through an entity's
 * EventComp.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>Events concerning players and other characters.</summary>
public static class EntityEvents
{
    /// <summary>
    /// The name that identifies this event is "Killed", without the E of the field.
    /// </summary>
    public static readonly Event<KillInfo> EKilled = new("Killed");
    public static readonly Event<Transform> SetMurderer = new("SetMurderer");
    public static readonly Event<int, int, ulong, ulong> RoleExpUpdate = new("RoleExpUpdate");
    public static readonly Event HandheldItemModified = new("HandheldItemModified");
    public static readonly Event HandheldItemListModified = new("HandheldItemListModified");
    public static readonly Event DancingGirlStateChanged = new("DancingGirlStateChanged");
}
