namespace Veyra.World.Interaction;

/// <summary>The ring in front of a door where players join matches.</summary>
public sealed class TriggerDungeonUtility : PlayerArea
{
    /// <summary>Row of the table DungeonEntrance.</summary>
    public int dungeonEntranceId;
}
