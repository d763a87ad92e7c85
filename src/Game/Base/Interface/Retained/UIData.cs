namespace RUI;

/// <summary>Base class of the data that is passed to a panel when it opens.</summary>
public abstract class UIData;
