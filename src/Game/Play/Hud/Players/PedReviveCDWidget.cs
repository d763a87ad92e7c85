namespace Veyra.Play.Hud;

/// <summary>Marks a dying player who is being revived.</summary>
public sealed class PedReviveCDWidget : PedMarkWidget<PedReviveCDWidgetView>;
