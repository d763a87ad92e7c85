namespace Engine.Entities;

/// <summary>Runs a system after another one in the same group and <see cref="Place"/>.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class AfterAttribute<TSystem> : Attribute, IOrder where TSystem : GameSystem
{
    Type IOrder.Other => typeof(TSystem);

    bool IOrder.IsAfter => true;
}
