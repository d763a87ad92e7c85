/*
 * Keeps the hints on screen in step with the offers of the player's interaction component. Refresh
 * compares those offers with the shown list, withdraws entries that are gone and adds new ones;
 * the Take and Away callbacks passed along with a hint go back to the component later. Begin turns
 * listening on and refreshes, and End turns it off and withdraws what is left. The constructor
 * also connects the panels of two games and the message for a failed interaction.
 */
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.Play.Offers;

/// <summary>Shows an offer for each object that the player can use, and a list of items that can be picked up.</summary>
public sealed class ThingOffers : EventListener
{
    const string Hand = "UI/Signs/hand.sign";

    /// <summary>Visible offers with the id of their hint; 0 for those in the list of items.</summary>
    readonly List<(ThingOffer Offer, int Tip)> shown = [];

    public ThingOffers()
    {
        IsListening = false;
        Listen(InteractionEvents.OffersChanged, Refresh);
        Listen(InteractionEvents.GameBegins, static type =>
        {
            QTEPanel.InteractType = type;
            UIManager.Open<QTEPanel>().Forget();
        });
        Listen(InteractionEvents.Failed, static error => MuiUtil.Refuse(error == null ? Phrase.Of("有东西挡着路")
            : NetManager.Explain(error)));
        Listen(InteractionEvents.GatherBegins, static game =>
        {
            game.IsShown = true;
            Begin(game).Forget();
        });
    }

    static PlayerNewInteractComp? Interaction => PlayerManager.Controller.Alive()?.PlayerNewInteractComp;

    public void Begin()
    {
        IsListening = true;
        Refresh();
    }

    public void End()
    {
        IsListening = false;
        for (var i = shown.Count - 1; i >= 0; i--)
            Withdraw(i);
    }

    static async Task Begin(GatherGame game)
    {
        // Without a panel nobody could finish the game, so it ends at once as a miss.
        if (await UIManager.Open<GatherQtePanel>() is { } panel)
            panel.Begin(game.Seconds, game.Finish);
        else
            game.Finish((int)GatherQtePanel.GatherQualityLevel.Miss);
    }

    void Refresh()
    {
        // Without a living player the offers count as empty, so that every shown entry is
        // withdrawn.
        IReadOnlyList<ThingOffer> offers = Interaction?.Offers ?? [];
        // Runs backwards because Withdraw removes the entry at i, which shifts the later ones.
        for (var i = shown.Count - 1; i >= 0; i--)
            if (!offers.Contains(shown[i].Offer))
                Withdraw(i);
        foreach (var offer in offers)
            if (!shown.Exists(known => known.Offer == offer))
                shown.Add((offer, Show(offer)));
    }

    void Withdraw(int index)
    {
        var (offer, tip) = shown[index];
        shown.RemoveAt(index);
        // Items were added under the object's NetId and have no hint id, so 0 selects removal by
        // NetId. A negative id leads to no call.
        if (tip > 0)
            MuiUtil.ClearClientInteractTip(tip);
        else if (tip == 0)
            MuiUtil.RemoveItemInteractTip(offer.Thing.NetId);
    }

    static int Show(ThingOffer offer)
    {
        // An offer without a command must have a seat, whose name is then the text.
        if (offer.Command is not { } command)
            return MuiUtil.AddInteractTip(Phrase.Of(offer.Seat!.InteractName), Hand, Take, Away);
        if (command.displayInfoType == ConfigEnum.InteractDisplayInfoType.ByItem)
        {
            MuiUtil.AddItemInteractTip(offer.Thing.NetId, 0, command.id, (_, _, _) => Take());
            return 0;
        }
        var words = command.displayInfoType == ConfigEnum.InteractDisplayInfoType.ByUnitTemplate
            && offer.Thing.Kind is { characterName.Length: > 0 } kind ? kind.characterName : command.displayMessage;
        return MuiUtil.AddInteractTip(Phrase.Of(words), FlagData.IconDB.GetValueOrDefault(command.iconAsset) ?? Hand, Take, Away,
            kind: offer.Thing.Get<FruitTree>() != null ? OfferKind.Rest : OfferKind.Thing);

        void Take() => Interaction?.Take(offer);

        // Gives the distance to the object, or -1 if the player or the object is gone, the object
        // is a goal on the map, or the player has it open.
        float Away() => PlayerManager.PlayerTransform is { } player && offer.Thing.Alive() is { } thing && !MapManager.IsGoal(thing.NetId)
            && Interaction?.IsAtOpened(thing) != true ? Vector3.Distance(player.Position, thing.Transform.Position) : -1;
    }
}
