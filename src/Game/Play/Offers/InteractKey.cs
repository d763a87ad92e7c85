namespace Veyra.Play.Offers;

/// <summary>Keys for offers. The names are shown to the player.</summary>
public enum InteractKey { None, F, G, H }
