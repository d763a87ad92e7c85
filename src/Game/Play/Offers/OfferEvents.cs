namespace Veyra.Play.Offers;

/// When the offers of people and things have to make room.
public static class OfferEvents
{
    public static readonly Event<Transform?> EShowNpcInteractUI = new("ShowNpcInteractUI");
    public static readonly Event EHideNpcInteractUI = new("HideNpcInteractUI");
    public static readonly Event TalkChanged = new("TalkChanged");
    public static readonly Event<bool> ShowCutScene = new("ShowCutScene");
}
