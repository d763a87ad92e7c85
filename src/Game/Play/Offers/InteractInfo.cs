namespace Veyra.Play.Offers;

/// <summary>Content of a tip beside an object: the action, its key and the object's name.</summary>
public record struct InteractInfo(string desc, string buttonDesc, string? title = null);
