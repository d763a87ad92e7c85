using Engine.Assets;

namespace Veyra.Stage.Audio;

/// <summary>Settings of the sound system: the sound banks that are loaded at startup, and the hosts of web sounds.</summary>
public sealed class AudioConfigData : DataAsset
{
    public string[] banks = [];

    /// <summary>Hosts from which sounds may be loaded over the web.</summary>
    public string[] webHosts = [];
}
