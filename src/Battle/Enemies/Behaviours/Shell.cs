namespace Vornhald.Battle.Enemies;

/// <summary>Hidden in a shell a creature loses one hit point a hit, until the shell breaks.</summary>
public struct Shell : IUnitLogic
{
    /// <summary>A stronger hit breaks the shell at once.</summary>
    public float Defence;
    /// <summary>Weaker hits it stands.</summary>
    [Needed] public float ShellHp;
    public bool DeadWhenLeaveShell;
    public bool SpeedChangeWhenLeaveShell;
    public float ChangeSpeed;
    public int WalkAnimId;
    public bool HasBreakAnim;
    public int BreakAnimId;
    public bool HeightChangeWhenLeaveShell;
    public float HeightChange;
    /// <summary>Afterwards it keeps its direction.</summary>
    public bool DoNotChangeDirWhenLeaveShell;
    public float Duration { get; set; }
}

/// <summary>The creature leaves its shell.</summary>
public struct RemoveShell
{
    public bool IsBreak;
    public int BreakAnimId;
    public int WalkAnimId;
    /// <summary>Seconds since it left its shell, for those who need a moment to stand up.</summary>
    public float Timer;
}

sealed class ShellLogicSystem : UnitLogicSystem<Shell>
{
    /// <summary>Leaves just before its time is over, while the shell's rules still stand.</summary>
    const float LastMoment = 0.1f;
    const int FirstSpecialAnimation = 3;

    [EvenAtRest, All<Enemy>, None<Dead, Destroy, RemoveShell>]
    void Hold(
        Job j, ref Shell shell, ref HPData hp, ref Buf<DamageEvent> hits, ref Buf<ForceEvent> forces,
        in DefenseData defense, ref SpriteColor color, in Translation place)
    {
        if (shell.Duration is > 0 and <= LastMoment)
            j.Add<RemoveShell>(j.Self);
        if (hits.Count == 0)
            return;
        color.WhiteProgressTimer = HitReactionSystem.FlashTime; // nobody else sees these hits
        bool breaks = false;
        foreach (ref readonly var hit in hits.Span)
        {
            if (hp.Hp.CurrentValue <= 0 || breaks)
                break;
            hp.Hp.CurrentValue--;
            Numbers.Show(1, place.XY);
            if (hit.Damage <= shell.Defence)
            {
                shell.ShellHp--;
                HitReactionSystem.Push(hit, defense, ref forces);
            }
            breaks = hit.Damage > shell.Defence;
        }
        hits.Clear();
        if (breaks || shell.ShellHp < 0)
            j.Put(j.Self, new RemoveShell { IsBreak = true });
        if (hp.Hp.CurrentValue <= 0)
            j.Add<Dead>(j.Self);
    }

    [EvenAtRest, All<Enemy, SpeedData>, None<Dead, Destroy>]
    void Leave(Job j, in Shell shell, ref RemoveShell leaving)
    {
        if (shell.DeadWhenLeaveShell)
            j.Add<Dead>(j.Self);
        if (shell.SpeedChangeWhenLeaveShell)
            SpeedChangeBuffSystem.SetPace(j, shell.ChangeSpeed);
        if (shell.HeightChangeWhenLeaveShell && j.TryGet(j.Self, out BoneData bones))
            j.Set(j.Self, bones with { HeadPos = bones.HeadPos with { Y = shell.HeightChange } });
        if (shell.DoNotChangeDirWhenLeaveShell)
            j.Remove<UpdateDir>(j.Self);
        j.Remove<Shell>(j.Self);
        if (j.Has<OnionPrince>(j.Self))
            return;
        if (shell.HasBreakAnim)
        {
            (leaving.BreakAnimId, leaving.WalkAnimId) = (shell.BreakAnimId, shell.WalkAnimId);
            j.PlayAnimation(j.Self, shell.BreakAnimId);
            return;
        }
        j.Remove<RemoveShell>(j.Self);
        if (shell.WalkAnimId >= FirstSpecialAnimation)
            j.PlayAnimation(j.Self, shell.WalkAnimId);
    }

    [None<Dead, Destroy, Shell, OnionPrince>]
    void WalkOn(Job j, in RemoveShell leaving)
    {
        if (!j.IsPlayed(leaving.BreakAnimId))
            return;
        j.PlayAnimation(j.Self, leaving.WalkAnimId);
        j.Remove<RemoveShell>(j.Self);
    }
}
