namespace Engine.Interface;

/// Auto takes what the parent says for all its children.
public enum Align { Auto, Stretch, FlexStart, Center, FlexEnd }
