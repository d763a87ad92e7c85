namespace Veyra.Play.Start;

/// A view of the city in a frame, with buttons that are only drawn.
public sealed class LandscapeDisplayPanel : UIPanel<LandscapeDisplayView>;
