namespace Veyra.Play.Hud;

/// Covers everything.
public sealed class BlackPanel : UIPanel<BlackView>;
