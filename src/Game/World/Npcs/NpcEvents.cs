namespace Veyra.World.Npcs;

/// What the city's people tell those who show it.
public static class NpcEvents
{
    /// Whom the player can speak to or give something; null for nobody.
    public static readonly Event<MonsterController?> ShowNpcInteractUI = new("ShowNpcInteractUI");

    /// <summary>Somebody doesn't want what the player has offered.</summary>
    public static readonly Event<MonsterController> GiftRefused = new("GiftRefused");

    /// A picture over somebody's head, for so many seconds.
    public static readonly Event<MonsterController, string, float> ShowBubbleTip = new("ShowBubbleTip");
}
