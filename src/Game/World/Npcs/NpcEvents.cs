namespace Veyra.World.Npcs;

/// <summary>Events about NPCs for the user interface.</summary>
public static class NpcEvents
{
    /// <summary>Sent when the NPC that the player can talk to changes; null for none.</summary>
    public static readonly Event<MonsterController?> ShowNpcInteractUI = new("ShowNpcInteractUI");

    /// <summary>Sent when an NPC refuses the player's gift.</summary>
    public static readonly Event<MonsterController> GiftRefused = new("GiftRefused");

    /// <summary>Shows an icon above an NPC. Arguments: the NPC, the icon's path and the duration in seconds.</summary>
    public static readonly Event<MonsterController, string, float> ShowBubbleTip = new("ShowBubbleTip");
}
