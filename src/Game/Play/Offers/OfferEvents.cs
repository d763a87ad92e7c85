namespace Veyra.Play.Offers;

/// When the offers of people and things have to make room.
public static class OfferEvents
{
    public static readonly Event TalkChanged = new("TalkChanged");
}
