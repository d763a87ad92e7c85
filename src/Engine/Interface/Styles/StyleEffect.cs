namespace Engine.Interface;

/// <summary>Work that is necessary after a property has changed. None if the element only has to be drawn differently.</summary>
[Flags]
enum StyleEffect { None = 0, Layout = 1, Paint = 2 }
