namespace City.MeshKit;

/// <summary>
/// Random numbers that are the same on every machine and in every order, because each thing has a generator with a seed of its own.
/// </summary>
static class Seeds
{
    internal static Random For(int seed, int more = 0) => new(unchecked((int)Mix((uint)seed * 0x9E3779B9u + (uint)more)));

    internal static float Between(this Random random, float least, float most) => least + random.NextSingle() * (most - least);

    internal static T Pick<T>(this Random random, params ReadOnlySpan<T> choices) => choices[random.Next(choices.Length)];

    static uint Mix(uint x)
    {
        x = (x ^ x >> 16) * 0x7FEB352Du;
        x = (x ^ x >> 15) * 0x846CA68Bu;
        return x ^ x >> 16;
    }
}
