namespace Veyra.Play.Offers;

/// What a tip beside a thing says: what to do, with which key, and the name of the thing.
public record struct InteractInfo(string desc, string buttonDesc, string? title = null);
