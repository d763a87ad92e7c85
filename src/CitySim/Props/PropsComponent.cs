namespace CitySim.Props;

/// Something that has been knocked over. It stands again some time after this, when nobody looks.
public readonly struct PropsComponent(Prop prop, PropBody body, double brokeAt) : IComponent
{
    public readonly Prop Prop = prop;
    public readonly PropBody Body = body;
    public readonly double BrokeAt = brokeAt;
}
