namespace Veyra.Base.Interface;

/// <summary>A pooled object with listeners. Its Clear method removes the listeners and the content without notifying anything.</summary>
public interface IBindReference : IReference;
