namespace Veyra.Play.Map;

/// <summary>Shows north on the large map.</summary>
public sealed class MapNorthWidget : UIWidget<MapNorthWidgetView>;
