namespace Engine.Entities;

/// Marks who exists only to be copied. Queries leave templates out unless asked for them, and instances don't have the mark.
public struct TemplateTag : IComponent;
