namespace Veyra.World.Interaction;

/// The ring before a door behind which matches are played.
public sealed class TriggerDungeonUtility : PlayerArea
{
    /// A row of the table DungeonEntrance.
    public int dungeonEntranceId;
}
