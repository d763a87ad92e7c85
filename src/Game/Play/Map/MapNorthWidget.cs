namespace Veyra.Play.Map;

/// Where north is on the large map.
public sealed class MapNorthWidget : UIWidget<MapNorthWidgetView>;
