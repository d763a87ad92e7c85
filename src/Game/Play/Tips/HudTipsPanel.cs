namespace Veyra.Play.Tips;

/// <summary>Holds tips above the HUD of a mission, which opens and closes this panel.</summary>
public sealed class HudTipsPanel : UIPanel<HudTipsView>;
