namespace Vornhald.PlayerData;

[SavedAs("Vornhald.PlayerData.CdKeyData")]
public sealed class CdKeyData
{
    readonly HashSet<string> m_ClaimCode = [];

    public HashSet<string> ClaimCode => m_ClaimCode;
}
