namespace RUI;

/// What a panel is opened with.
public abstract class UIData;
