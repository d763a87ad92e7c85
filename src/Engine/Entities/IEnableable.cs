namespace Engine.Entities;

/// A component that can be switched off without being removed, also from jobs. It starts on.
public interface IEnableable : IComponent;
