using Engine.Assets;

namespace Veyra.Play.Activities;

/// What the city's people have to say, each by name: their own, or one that suits their temper.
public sealed class TalkBook : DataAsset
{
    public Dictionary<string, Talk> Talks = [];
}
