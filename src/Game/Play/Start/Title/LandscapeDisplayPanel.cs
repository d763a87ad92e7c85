namespace Veyra.Play.Start;

/// <summary>Shows a view of the city in a frame. Its buttons have no function.</summary>
public sealed class LandscapeDisplayPanel : UIPanel<LandscapeDisplayView>;
