namespace RUI;

/// <summary>Layers of panels, from the bottom to the top.</summary>
public enum PanelLayer { HUDLayer, SystemLayer, GuideLayer, LoadingLayer, AlertLayer }
