namespace Engine.Entities;

/// Not made with the world, but when somebody calls `EntityWorld.AddSystem`.
[AttributeUsage(AttributeTargets.Class)]
public sealed class ManualAttribute : Attribute;
