namespace Veyra.Play.Offers;

/// <summary>Events that hide or show offers.</summary>
public static class OfferEvents
{
    public static readonly Event TalkChanged = new("TalkChanged");
}
