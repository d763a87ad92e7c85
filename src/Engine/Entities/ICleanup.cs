namespace Engine.Entities;

/// A component that outlives its entity: who is destroyed keeps these alone, and is gone when the last of them is removed.
public interface ICleanup : IComponent;
