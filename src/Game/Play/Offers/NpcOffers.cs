namespace Veyra.Play.Offers;

/// The hint at somebody of the city whom the player can greet, or give what he holds.
public sealed class NpcOffers : EventListener
{
    const string Hello = "UI/Signs/chat.sign", Gift = "UI/Signs/heart.sign";

    int tip = -1;

    public NpcOffers()
    {
        IsListening = false;
        Listen(NpcEvents.ShowNpcInteractUI, _ => Refresh());
        Listen(PlayerEvents.HandFilled, _ => Refresh());
    }

    static PlayerInteractWithNpcComp? Interaction => PlayerManager.Controller.Alive()?.InteractCompNew.PlayerInteractWithNpcComp;

    public void Begin()
    {
        IsListening = true;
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
        if (Interaction is { AimedInteractNpc: { } npc } interaction)
            tip = MuiUtil.AddInteractTip(Phrase.Of(interaction.CanGive ? "送给他" : "打招呼"), interaction.CanGive ? Gift : Hello, interaction.Interact,
                () => PlayerManager.PlayerTransform is { } player && npc.Alive() != null
                    ? Vector3.Distance(player.Position, npc.Transform.Position) : 0,
                () => npc.Alive() != null ? npc.Transform.Position + Vector3.UnitY * 1.4f : null);
    }

    void Withdraw()
    {
        if (tip >= 0)
            MuiUtil.ClearClientInteractTip(tip);
        tip = -1;
    }
}
