namespace RUI;

/// Panels of a later layer lie above those of an earlier one.
public enum PanelLayer { HUDLayer, SystemLayer, GuideLayer, LoadingLayer, AlertLayer }
