namespace Vornhald.Battle.Buffs;

/// <summary>Pulling the stick from one side to the other makes the hero dash.</summary>
[Keep]
public struct TurnSprint : IHeroBuff
{
    /// <summary>Seconds that the player has for the turn.</summary>
    public float MaxJobStickValueDuration;
    public float DashPrepareTime;
    public float MoveSpeedAddRatio;
    public float DashTime;
    public float DashCD;
    /// <summary>Leaves fire, in three stages.</summary>
    [Sum] public bool MoreFire;
    [Sum] public Vector2 ColliderOneSize;
    [Sum] public Vector2 ColliderTwoSize;
    [Sum] public Vector2 ColliderThreeSize;
    [Sum] public float ColliderBornInterval;
    [Sum] public float FireDamageRate;
    [Sum] public float FireRate;
    /// <summary>The hero rides: he plays the action instead of running.</summary>
    public bool Rider;
    public int ActionId;

    // These change while it lasts.
    public TurnSprintStage Stage;
    public float Timer;
    /// <summary>Where the stick was after the turn, and once it moved on.</summary>
    public Vector2 Turned;
    public Vector2 Released;
    public Vector2 DashDirBackUp;
    public Vector2 FireBornPos;
    public int ExtraFireState;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public enum TurnSprintStage
{
    Ready,
    /// <summary>The stick was pulled round, and is held there.</summary>
    Turned,
    /// <summary>The stick moves again.</summary>
    Released,
    Dashing,
    Resting,
}

/// <summary>The hero dashes, and the stick doesn't steer him.</summary>
public record struct TurnSprintStartDash(float SpeedRatio);

/// <summary>Sets fire to the way of the dash. The first goes with the hero, the others follow him.</summary>
public struct ProficiencyExtraFire
{
    public bool IsFirst;
    /// <summary>Seconds for which the fire goes on after the dash.</summary>
    public float MoveTime;
}

/// <summary>Rests while the hero is held: both change his speed, and he would get back another one than he had.</summary>
sealed class TurnSprintBuffSystem : BuffSystem<TurnSprint>
{
    const float Full = 0.985f, Pulled = 0.8f, OtherWay = 0.8660254f;

    Vector2 stick, before;
    bool isDashing;

    protected override bool Begin()
    {
        before = stick.Direction();
        stick = Services.Control.JoyStickValue;
        bool begins = base.Begin();
        isDashing = World.Has<TurnSprintStartDash>(Hero);
        return begins;
    }

    [None<TurnSprintStartDash, StillState, Dead>]
    void Watch(Job j, ref TurnSprint dash, ref PlayAnim wish, in SpriteSheetAnimatorData animator)
    {
        dash.Timer += Dt;
        switch (dash.Stage)
        {
            case TurnSprintStage.Ready when stick.LengthSquared() >= Full && Vector2.Dot(stick, before) <= 0:
                (dash.Stage, dash.Timer, dash.Turned) = (TurnSprintStage.Turned, 0, stick);
                break;
            case TurnSprintStage.Turned when stick != dash.Turned:
                (dash.Stage, dash.Timer, dash.Released) = (TurnSprintStage.Released, 0, stick);
                break;
            case TurnSprintStage.Turned when dash.Timer > dash.DashPrepareTime:
            case TurnSprintStage.Released when dash.Timer > dash.MaxJobStickValueDuration:
            case TurnSprintStage.Resting when dash.Timer >= dash.DashCD:
                dash.Stage = TurnSprintStage.Ready;
                break;
            case TurnSprintStage.Turned when dash.Rider && animator.AnimationIndex != dash.ActionId:
                wish = new PlayAnim(dash.ActionId, 1);
                break;
            case TurnSprintStage.Released when stick.LengthSquared() >= Pulled && Vector2.Dot(stick, dash.Released) <= OtherWay:
                (dash.Stage, dash.Timer, dash.DashDirBackUp) = (TurnSprintStage.Dashing, 0, stick);
                (dash.FireBornPos, dash.ExtraFireState) = (HeroPos, 0);
                j.Put(j.Self, new TurnSprintStartDash(dash.MoveSpeedAddRatio));
                ref SpeedData speed = ref j.Own<SpeedData>();
                speed.BasicValue *= 1 + dash.MoveSpeedAddRatio;
                break;
        }
    }

    [All<TurnSprintStartDash>, None<StillState>]
    void Dash(Job j, ref TurnSprint dash, ref DirectionData direction)
    {
        direction.Value = dash.DashDirBackUp;
        dash.Timer += Dt;
        if (dash.MoreFire && dash.ExtraFireState < 3 && dash.Timer >= dash.ExtraFireState * dash.ColliderBornInterval)
        {
            LeaveFire(j, dash, direction.Value);
            dash.ExtraFireState++;
        }
        if (dash.Timer <= dash.DashTime)
            return;
        (dash.Stage, dash.Timer) = (TurnSprintStage.Resting, 0);
        Stop(j);
    }

    /// <summary>Ends the dash of a hero who has lost the ability on the way.</summary>
    [All<TurnSprintStartDash>, None<TurnSprint, StillState>]
    void Break(Job j) => Stop(j);

    static void Stop(Job j)
    {
        ref SpeedData speed = ref j.Own<SpeedData>();
        speed.BasicValue /= 1 + j.Own<TurnSprintStartDash>().SpeedRatio;
        j.Remove<TurnSprintStartDash>(j.Self);
    }

    void LeaveFire(Job j, in TurnSprint dash, Vector2 direction)
    {
        if (!j.TryGet(j.Self, out RoarParty party) || !j.TryGet(j.Self, out SpeedData speed))
            return;
        int number = dash.ExtraFireState;
        Entity fire = j.Spawn();
        j.Put(fire, new ProficiencyExtraFire { IsFirst = number == 0, MoveTime = number * dash.ColliderBornInterval });
        j.Put(fire, new Translation(dash.FireBornPos));
        j.Put(fire, new Rotation(direction.Angle()));
        j.Put(fire, new NonUniformScale(1));
        j.Put(fire, new DirectionData());
        j.Put(fire, speed);
        j.Put(fire, party.WeaponOf(speed.Value));
        j.Put(fire, new EquipmentLogicData { EquipmentEntity = j.Self });
        j.Put(fire, party.FirePath with
        {
            Damage = party.FirePath.Damage * dash.FireDamageRate,
            Probability = dash.FireRate,
            ColliderSyncRotation = true,
            Creator = j.Self,
        });
        Vector2 size = number switch { 0 => dash.ColliderOneSize, 1 => dash.ColliderTwoSize, _ => dash.ColliderThreeSize };
        TriggerBody.Arm(j, fire, ColliderShape2D.Box(size), dash.FireBornPos, 1);
    }

    [None<Destroy>]
    void Follow(Job j, ref ProficiencyExtraFire fire, ref Translation place, ref Rotation rotation, ref DirectionData direction)
    {
        if (!isDashing && (fire.MoveTime -= Dt) <= 0)
        {
            j.Add<Destroy>(j.Self);
            return;
        }
        Vector2 way = (HeroPos - place.XY).Direction();
        if (way != default)
            rotation.Angle = way.Angle();
        if (fire.IsFirst)
            place.XY = HeroPos;
        else if (isDashing)
            direction.Value = way;
    }
}
