using Engine.Assets;

namespace Veyra.Play.Activities;

/// <summary>All talks by name. They belong to a single character or to all characters with the same temperament.</summary>
public sealed class TalkBook : DataAsset
{
    public Dictionary<string, Talk> Talks = [];
}
