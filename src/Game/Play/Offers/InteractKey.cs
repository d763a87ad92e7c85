namespace Veyra.Play.Offers;

/// The names are what the keys show.
public enum InteractKey { None, F, G, H }
