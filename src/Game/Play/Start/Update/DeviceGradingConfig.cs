using Engine.Assets;

namespace Veyra.Play.Start.Update;

/// What a machine must have for each grade, and how fast processors and graphics cards are.
public sealed class DeviceGradingConfig : DataAsset
{
    /// From the best grade down.
    public RankInfo[] m_rankSettings = [];

    /// Of the rows that fit, the first counts: a model stands before its family.
    public VendorInfo[] m_listCPUInfo = [];

    public VendorInfo[] m_listGPUInfo = [];

    public sealed class RankInfo
    {
        /// The largest rank that still earns this grade.
        public int CPURank;

        public int pcGPURank;

        public int processorCount;

        /// In MHz. Asked of processors that no row knows.
        public float frequency;

        /// In megabytes.
        public int memorySize;

        /// In megabytes. Asked of cards that no row knows.
        public int gpuMemorySize;
    }

    public sealed class VendorInfo
    {
        /// Smaller is faster.
        public int m_nRank;

        /// Both stand in the name that the chip gives itself, here in small letters.
        public string m_strVendor = "";

        public string m_strName = "";
    }
}
