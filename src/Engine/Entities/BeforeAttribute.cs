namespace Engine.Entities;

/// Runs before another member of the same part of its group.
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class BeforeAttribute<TSystem> : Attribute, IOrder where TSystem : GameSystem
{
    Type IOrder.Other => typeof(TSystem);

    bool IOrder.IsAfter => false;
}
