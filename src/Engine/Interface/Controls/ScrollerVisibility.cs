namespace Engine.Interface;

/// Auto shows the bar only while there is something to scroll.
public enum ScrollerVisibility { Auto, Hidden }
