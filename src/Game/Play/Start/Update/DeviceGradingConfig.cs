using Engine.Assets;

namespace Veyra.Play.Start.Update;

/// <summary>Requirements for each performance grade, and the ranks of processors and graphics cards.</summary>
public sealed class DeviceGradingConfig : DataAsset
{
    /// <summary>Requirements for each grade, the best grade first.</summary>
    public RankInfo[] m_rankSettings = [];

    /// <summary>Processors with their ranks. The first matching row counts, so a model must come before its family.</summary>
    public VendorInfo[] m_listCPUInfo = [];

    public VendorInfo[] m_listGPUInfo = [];

    public sealed class RankInfo
    {
        /// <summary>Highest processor rank for this grade; lower ranks are faster.</summary>
        public int CPURank;

        public int pcGPURank;

        public int processorCount;

        /// <summary>Lowest processor frequency in megahertz. Only used for processors without a row.</summary>
        public float frequency;

        /// <summary>Least memory in megabytes.</summary>
        public int memorySize;

        /// <summary>Least graphics memory in megabytes. Only used for graphics cards without a row.</summary>
        public int gpuMemorySize;
    }

    public sealed class VendorInfo
    {
        /// <summary>Rank of the chip; lower is faster.</summary>
        public int m_nRank;

        /// <summary>Lower-case texts that the chip's name must contain: the vendor, and the model in <see cref="m_strName"/>.</summary>
        public string m_strVendor = "";

        public string m_strName = "";
    }
}
