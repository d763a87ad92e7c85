namespace Veyra.Play.Homes;

/// <summary>Marks a free place on a shelf at home.</summary>
public sealed class PlaceTeraturePromptWidget : UIWidget<PlaceTeraturePromptWidgetView>;
