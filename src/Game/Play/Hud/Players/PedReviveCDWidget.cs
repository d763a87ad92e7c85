namespace Veyra.Play.Hud;

/// Somebody who is being helped up.
public sealed class PedReviveCDWidget : PedMarkWidget<PedReviveCDWidgetView>;
