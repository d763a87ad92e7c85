/*
 * Has no logic; the minimap moves it along its edge.
 */
namespace Veyra.Play.Map;

public sealed class MiniMapNorthWidget : UIWidget<MiniMapNorthWidgetView>;
