namespace Engine.Entities;

/// <summary>Marks a system that isn't created with the world but by <see cref="EntityWorld.AddSystem"/>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ManualAttribute : Attribute;
