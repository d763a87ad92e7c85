namespace Veyra.Play.Offers;

/// <summary>Kind of an offer. Keys are assigned in this order.</summary>
public enum OfferKind
{
    /// <summary>An answer in a dialogue. All other offers are hidden meanwhile.</summary>
    Answer,

    /// <summary>The player's own vehicle, or the one that the player uses for a mission.</summary>
    OwnVehicle,

    /// <summary>The door of a home that the player owns or can buy.</summary>
    HomeDoor,
    Vehicle,

    /// <summary>What a shop offers. It comes before the greeting of the shopkeeper.</summary>
    Shop,
    Person,

    /// <summary>The match in whose ring the player stands. The card of the match shows the key, so the list leaves the row empty.</summary>
    Match,
    Thing,

    /// <summary>Objects that players rarely want to use, such as trees and passing cars.</summary>
    Rest,
}
