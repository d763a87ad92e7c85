namespace Engine.Entities;

/// <summary>Runs a system before another one in the same group and <see cref="Place"/>.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class BeforeAttribute<TSystem> : Attribute, IOrder where TSystem : GameSystem
{
    Type IOrder.Other => typeof(TSystem);

    bool IOrder.IsAfter => false;
}
