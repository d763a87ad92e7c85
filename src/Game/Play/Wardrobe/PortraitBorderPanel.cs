namespace Veyra.Play.Wardrobe;

/// A frame around the picture.
public sealed class PortraitBorderPanel : UIPanel<PortraitBorderView>;
