namespace Veyra.Play.Tips;

/// Room for tips over the screen of a mission, which opens and closes it.
public sealed class HudTipsPanel : UIPanel<HudTipsView>;
