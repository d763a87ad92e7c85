namespace RUI;

/// <summary>Names of the panels. Each has a template with the same name.</summary>
public enum PanelEnum { None, Test2Panel, TestPanel }
