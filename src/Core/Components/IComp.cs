/*
 * Defines a component's life cycle, in which Initialize sets the owner before Enable registers
 * updates with it.
 */
namespace Core;

public interface IComp : IReference
{
    ICompOwner? Owner { get; }

    int UpdateOrder { get; }

    bool IsEnabled { get; }

    void Initialize(ICompOwner owner);

    void Dispose();

    void Enable();

    void Disable();

    void OnRemove();
}
