namespace Veyra.Base.Interface;

/// Something that others listen to and that can be used again. Clear drops the listeners and the content and tells nobody.
public interface IBindReference : IReference;
