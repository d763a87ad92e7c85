namespace CitySim.Props;

/// <summary>An object that was knocked over. It is restored after some time when nobody looks.</summary>
public readonly struct PropsComponent(Prop prop, PropBody body, double brokeAt) : IComponent
{
    public readonly Prop Prop = prop;
    public readonly PropBody Body = body;
    public readonly double BrokeAt = brokeAt;
}
