namespace RUI;

/// Each is named like its template.
public enum PanelEnum { None, Test2Panel, TestPanel }
