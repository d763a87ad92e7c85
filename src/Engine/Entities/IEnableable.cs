namespace Engine.Entities;

/// <summary>A component that can be disabled without removing it, also from jobs. It is enabled at first.</summary>
public interface IEnableable : IComponent;
