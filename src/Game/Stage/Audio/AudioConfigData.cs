using Engine.Assets;

namespace Veyra.Stage.Audio;

/// Which sound banks are there from the start.
public sealed class AudioConfigData : DataAsset
{
    public string[] banks = [];

    /// From where sounds may come over the web.
    public string[] webHosts = [];
}
