namespace Vornhald.Battle.Buffs;

/// <summary>Magma doesn't burn the hero at once.</summary>
public struct MagmaProtection : IHeroBuff
{
    public float ProtectionTime;

    // These change while it lasts.
    public float Timer;
    public bool CanProtect;
    public bool IsInMagma;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class MagmaProtectionBuffSystem : BuffSystem<MagmaProtection>
{
    const float Reach = 0.53f;

    volatile bool isInMagma;

    protected override bool Begin()
    {
        isInMagma = false;
        return base.Begin();
    }

    /// <summary>Tiles burn in circles, but between two of them he hasn't left the bath.</summary>
    [All<FireTerrain>]
    void Touch(in LocalToWorld place)
    {
        Vector2 way = Vector2.Abs(place.Position - HeroPos);
        if (Math.Max(way.X, way.Y) <= Reach)
            isInMagma = true;
    }

    /// <summary>The protection lasts equally long in each bath, and begins anew with the next one.</summary>
    void Protect(ref MagmaProtection buff)
    {
        if (!buff.IsInMagma)
            (buff.CanProtect, buff.Timer) = (true, buff.ProtectionTime);
        else if (buff.CanProtect && (buff.Timer -= Dt) <= 0)
            buff.CanProtect = false;
        buff.IsInMagma = isInMagma;
    }
}
