namespace Engine.Interface;

/// What has to be done again when a property changes. Where it is only drawn elsewhere, nothing.
[Flags]
enum StyleEffect { None = 0, Layout = 1, Paint = 2 }
