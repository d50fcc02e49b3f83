namespace Vornhald.Battle.Movement;

/// <summary>Turns enemies to where they want to go, leads them through the stages of their speed, and announces bosses.</summary>
sealed partial class EnemyControlSystem : BattleSystem
{
    Vector2 target;
    float dt;

    protected override bool Begin()
    {
        ICenterControlComponent center = Services.CenterControlComponent;
        target = center.IsSubstituteProp ? center.SubstitutePositionProp : center.PlayerPosProp;
        dt = Clock.Delta;
        return true;
    }

    [Unsteered, All<Enemy>]
    void UpdateEnemyDir(ref DirectionData direction, in UpdateDir wish, in LocalToWorld place)
    {
        Vector2 toTarget = (target + wish.OffsetFromCenter - place.Position).Direction();
        direction.Value = wish.Reverse ? -toTarget : toTarget;
    }

    [Unsteered, All<Enemy>, None<Dash>]
    void UpdateEnemyDirByPos(ref DirectionData direction, in UpdateDirByPos wish, in LocalToWorld place) =>
        direction.Value = (wish.TargetPos - place.Position).Direction();

    [Unsteered, All<Enemy>, None<Dash>]
    void UpdateEnemyDirByEntity(Job j, ref DirectionData direction, in UpdateDirByEntity wish, in LocalToWorld place)
    {
        if (j.TryGet(wish.TargetEntity, out LocalToWorld other))
        {
            direction.Value = (other.Position - place.Position).Direction();
            if (j.Has<UpdateDir>(j.Self))
                j.Remove<UpdateDir>(j.Self);
            return;
        }
        j.Remove<UpdateDirByEntity>(j.Self);
        j.Put(j.Self, new UpdateDir());
    }

    [All<Enemy, UpdateDir, UpdateOnce>]
    void RemoveUpdateEnemyDir(Job j)
    {
        j.Remove<UpdateOnce>(j.Self);
        j.Remove<UpdateDir>(j.Self);
    }

    [None<Fall, Parabola, Dash>]
    void SpeedStageLogic(ref SpeedControl control)
    {
        control.Timer += dt;
        if (control.SpeedStages[control.StageIndex].Duration > control.Timer)
            return;
        control.StageIndex = (control.StageIndex + 1) % control.SpeedStages.Length;
        control.Timer = 0;
    }

    [None<Fall, Parabola, Dash>]
    void SpeedLogic(ref SpeedData speed, in SpeedControl control)
    {
        SpeedStage stage = control.SpeedStages[control.StageIndex];
        float share = control.Timer / stage.Duration;
        speed.BasicValue = Approach(speed.BasicValue, stage.Speed, stage.Immediately, share);
        speed.NormalValue = Approach(speed.NormalValue, stage.NormalDirSpeed, stage.NormalDirSpeedImmediately, share);
    }

    static float Approach(float speed, float wanted, Bool immediately, float share) =>
        immediately == Bool.True ? wanted : speed + (wanted - speed) * share;

    /// <summary>Announces a new boss. Its animation runs on while the battle waits for its entrance.</summary>
    [All<Enemy>, Any<Boss, SmallBoss>, None<BossAppearance>]
    void BossAppearanceLogic(Job j, ref SpriteSheetAnimationData animation, in Translation place)
    {
        animation.UpdateMode = UpdateMode.EngineDeltaTime;
        j.Add<BossAppearance>(j.Self);
        Events.Raise(j, new OnBossCreate(j.Self, new Vector3(place.XY, place.Z)));
    }
}
