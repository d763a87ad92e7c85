namespace Engine.Interface;

/// <summary>With Auto, the scroll bar is shown only if there is something to scroll.</summary>
public enum ScrollerVisibility { Auto, Hidden }
