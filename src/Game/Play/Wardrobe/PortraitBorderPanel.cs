namespace Veyra.Play.Wardrobe;

/// <summary>Draws a frame around the screen.</summary>
public sealed class PortraitBorderPanel : UIPanel<PortraitBorderView>;
