namespace Engine.Entities;

/// <summary>Marks an entity that exists only to be copied. Queries skip templates by default, and copies don't have the tag.</summary>
public struct TemplateTag : IComponent;
