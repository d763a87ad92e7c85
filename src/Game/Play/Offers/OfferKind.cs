namespace Veyra.Play.Offers;

/// <summary>What an offer belongs to, in the order in which the keys are given out.</summary>
public enum OfferKind
{
    /// <summary>In a talk there are no other offers.</summary>
    Answer,
    Vehicle,
    Person,
    Thing,

    /// <summary>Trees, passing cars and whatever else players rarely mean.</summary>
    Rest,
}
