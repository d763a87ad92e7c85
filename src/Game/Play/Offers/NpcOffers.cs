using Veyra.Config;

namespace Veyra.Play.Offers;

/// <summary>Offers to greet a character in the city, to talk to him, or to give him the object in the player's hand.</summary>
public sealed class NpcOffers : EventListener
{
    const string Hello = "UI/Signs/chat.sign", Gift = "UI/Signs/heart.sign";

    /// <summary>Distance in metres from the player's mission goal within which bystanders aren't offered gifts.</summary>
    const float GoalArea = 4;

    int tip = -1, talkTip = -1;

    public NpcOffers()
    {
        IsListening = false;
        Listen(NpcEvents.ShowNpcInteractUI, _ => Refresh());
        Listen(PlayerEvents.HandFilled, _ => Refresh());
        Listen(OfferEvents.TalkChanged, Refresh);
        Listen(NpcEvents.GiftRefused, DialogueManager.Refuse);
    }

    static PlayerInteractWithNpcComp? Interaction => PlayerManager.Controller.Alive()?.InteractCompNew.PlayerInteractWithNpcComp;

    public void Begin()
    {
        IsListening = true;
        DialogueManager.Load().Forget();
        Refresh();
    }

    public void End()
    {
        IsListening = false;
        Withdraw();
    }

    void Refresh()
    {
        Withdraw();
        if (DialogueManager.IsTalking || Interaction is not { AimedInteractNpc: { } npc } interaction)
            return;
        var isOnMission = npc.Data?.MonsterInfo?.IsOnMission == true;
        // Characters of a mission can't be addressed while they are still speaking.
        if (isOnMission && MissionDialogueManager.IsPlay && !MapManager.IsGoal(npc.NetId))
            return;
        // Players who press the key once too often at a goal would give away what they hold.
        if (interaction.CanGive && !MapManager.IsGoal(npc.NetId) && MapManager.GoalPlace is { } goal
            && Vector3.Distance(goal, npc.Transform.Position) < GoalArea)
            return;
        var text = interaction.CanGive ? Phrase.Of("送{0}给他", HeldThing())
            : Phrase.Of(isOnMission && MapManager.IsGoal(npc.NetId) ? "聊聊" : "打招呼");
        tip = MuiUtil.AddInteractTip(text, interaction.CanGive ? Gift : Hello, interaction.Interact, Away, Head, OfferKind.Person);
        if (!isOnMission && DialogueManager.TalkOf(npc) is { } talk)
            talkTip = MuiUtil.AddInteractTip(Phrase.Of("聊聊"), Hello, () =>
            {
                // The greeting makes the character turn to the player and stop.
                if (!interaction.CanGive)
                    interaction.Interact();
                DialogueManager.Begin(npc, talk).Forget();
            }, Away, Head, OfferKind.Person);

        float Away() => PlayerManager.PlayerTransform is { } player && npc.Alive() != null && !MapManager.IsGoal(npc.NetId)
            ? Vector3.Distance(player.Position, npc.Transform.Position) : -1;

        Vector3? Head() => npc.Alive() != null ? npc.Transform.Position + Vector3.UnitY * 1.4f : null;
    }

    /// <summary>Returns the name of the object in the player's hand; empty if it has none.</summary>
    static string HeldThing() => PlayerManager.Controller.Alive()?.HoldComp.Current is { } held
        && ConfigLoader.ItemBaseMap.TryGetValue(held.PropId, out var row) ? LocalizationManager.GetString(row.displayName) : "";

    void Withdraw()
    {
        foreach (var shown in new[] { tip, talkTip })
            if (shown >= 0)
                MuiUtil.ClearClientInteractTip(shown);
        tip = talkTip = -1;
    }
}
