namespace Veyra.Play.Offers;

/// <summary>Kind of an offer. Keys are assigned in this order.</summary>
public enum OfferKind
{
    /// <summary>An answer in a dialogue. All other offers are hidden meanwhile.</summary>
    Answer,
    Vehicle,
    Person,
    Thing,

    /// <summary>Objects that players rarely want to use, such as trees and passing cars.</summary>
    Rest,
}
