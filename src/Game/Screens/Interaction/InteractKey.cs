namespace Veyra.Gameplay.Modules.UI;

/// The names are what the keys show.
public enum InteractKey { None, F, G, H }
