namespace Veyra.Play.Map;

/// <summary>Mark of the player in the centre of the minimap.</summary>
public sealed class MiniPlayerSpotWidget : UIWidget<MiniPlayerSpotWidgetView>;
