namespace Veyra.Play.Map;

/// The player on the small map.
public sealed class MiniPlayerSpotWidget : UIWidget<MiniPlayerSpotWidgetView>;
