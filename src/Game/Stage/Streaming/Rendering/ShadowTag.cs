namespace Veyra.Stage.Streaming;

/// <summary>Defines how an object of the content casts its shadow.</summary>
public sealed class ShadowTag : Component
{
    public ShadowType shadowType;

    public ShadowType GetShadowType() => shadowType;
}
