namespace Veyra.Play.Hud;

/// <summary>Covers the whole screen in black.</summary>
public sealed class BlackPanel : UIPanel<BlackView>;
