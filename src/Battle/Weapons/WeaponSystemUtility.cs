namespace Vornhald.Battle.Weapons;

/// <summary>Where a weapon aims, and how the shots of an attack are laid out from there.</summary>
public static class WeaponSystemUtility
{
    /// <summary>How far away creatures are aimed at.</summary>
    internal const float Sight = 12.5f;
    /// <summary>First who is close, and only then whoever is in view.</summary>
    static readonly float[] reaches = [5, Sight];

    /// <summary>Aims: where shots begin, beside the one who holds the weapon, and their direction.</summary>
    /// <param name="hero">The hero, who is never a target.</param>
    /// <param name="stick">The way the player steers. With nobody in reach shots go there.</param>
    public static void Aim(
        Job j, ref EquipmentData weapon, ref Rng rng, Entity point, Vector2 place, SpatialHash units, Entity hero, Vector2 stick)
    {
        float spread = rng.NextFloat(weapon.SpawnRange.X, weapon.SpawnRange.Y) * Constant.Degree;
        weapon.StandardPos = weapon.EmissionPosOffset;
        weapon.TargetDistance = 0;
        switch (weapon.DirType)
        {
            case DirType.Horizontal:
                if (j.TryGet(point, out SpriteUv sprite))
                    weapon.StandardAngle = spread + (sprite.FlipX ? MathF.PI / 2 : -MathF.PI / 2);
                break;
            case DirType.JoyStick:
                weapon.StandardAngle = stick.Angle() + spread;
                break;
            case DirType.NearestEnemy:
                AimAt(ref weapon, FindNearestEnemy(units, place, hero, isAtHand: weapon.FollowPlayerMove));
                break;
            case DirType.SecondNearestEnemy:
                AimAt(ref weapon, FindSecondNearestEnemy(units, place, hero));
                break;
            case DirType.RandomEnemy:
                AimAt(ref weapon, FindRandomEnemy(units, place, hero, ref rng));
                break;
            case DirType.Random:
                weapon.StandardAngle = rng.NextFloat(MathF.Tau);
                break;
            case DirType.Constant:
                weapon.StandardAngle = weapon.ConstantDirAngle * Constant.Degree;
                break;
            case DirType.WeaponDir when j.TryGet(j.Self, out DirectionData direction):
                weapon.StandardAngle = direction.Value.Angle();
                break;
            case DirType.WeaponDir or DirType.None:
                weapon.StandardAngle = 0;
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(weapon), weapon.DirType, "A weapon can't aim like this.");
        }

        void AimAt(ref EquipmentData weapon, Vector2? target)
        {
            weapon.StandardAngle = (target - place ?? stick).Angle() + spread;
            weapon.TargetDistance = (target - place)?.Length() ?? 0;
        }
    }

    /// <summary>
    /// Finds the creature to aim at; none with nobody in reach. A boss within reach comes before all others, however near they are.
    /// </summary>
    /// <param name="isAtHand">Whether what is aimed stays beside the hero.</param>
    public static Vector2? FindNearestEnemy(SpatialHash units, Vector2 place, Entity hero, bool isAtHand = false)
    {
        Vector2? boss = null;
        float least = isAtHand ? reaches[0] : Sight;
        foreach (Vector2 one in units.Foremost)
        {
            if (Vector2.Distance(one, place) <= least)
                (boss, least) = (one, Vector2.Distance(one, place));
        }
        return boss ?? FindNearest(units, place, hero)?.First;
    }

    /// <summary>The nearest when he is alone.</summary>
    public static Vector2? FindSecondNearestEnemy(SpatialHash units, Vector2 place, Entity hero) =>
        FindNearest(units, place, hero)?.Second;

    static (Vector2 First, Vector2 Second)? FindNearest(SpatialHash units, Vector2 place, Entity hero)
    {
        foreach (float reach in reaches)
        {
            Vector2 first = default, second = default;
            float near = float.MaxValue, next = float.MaxValue;
            foreach (ref readonly QuadrantData unit in units.Near(place, reach))
            {
                float distance = Vector2.DistanceSquared(unit.Pos, place);
                if (unit.Entity == hero || distance >= next)
                    continue;
                if (distance < near)
                    (first, near, second, next) = (unit.Pos, distance, first, near);
                else
                    (second, next) = (unit.Pos, distance);
            }
            if (near < float.MaxValue)
                return (first, next < float.MaxValue ? second : first);
        }
        return null;
    }

    public static Vector2? FindRandomEnemy(SpatialHash units, Vector2 place, Entity hero, ref Rng rng)
    {
        foreach (float reach in reaches)
        {
            Vector2 chosen = default;
            int seen = 0;
            foreach (ref readonly QuadrantData unit in units.Near(place, reach))
            {
                if (unit.Entity != hero && rng.NextInt(++seen) == 0)
                    chosen = unit.Pos;
            }
            if (seen > 0)
                return chosen;
        }
        return null;
    }

    /// <summary>Lays out one shot of a pattern, from the weapon's aim through all steps.</summary>
    public static GenerateJob CreateGenerateJob(
        int index, int maxCount, in EquipmentData weapon, ref Rng rng, ReadOnlySpan<EmissionData> steps, bool isLastAttack)
    {
        var shot = new GenerateJob(maxCount)
        {
            CurrentCount = index, CurrentPos = weapon.StandardPos, CurrentAngle = weapon.StandardAngle, IsLastAttack = isLastAttack,
        };
        foreach (ref readonly EmissionData step in steps)
        {
            switch (step.EmissionDataType)
            {
                case EmissionDataType.Rotation:
                    shot.CurrentAngle += Turn(step, shot, weapon) * Constant.Degree;
                    break;
                case EmissionDataType.Translation:
                    shot.CurrentPos += Shift(step, shot, weapon, ref rng);
                    break;
                case EmissionDataType.RandomRotation:
                    float turn = rng.NextFloat(step.RandomRotationOffset.X, step.RandomRotationOffset.Y) * Constant.Degree;
                    shot.CurrentAngle += step.MulWithIndex ? turn * index : turn;
                    break;
            }
        }
        return shot;
    }

    static float Turn(in EmissionData step, in GenerateJob shot, in EquipmentData weapon)
    {
        int count = shot.MaxCount, index = shot.CurrentCount;
        switch (step.SpawnAngleRangeType)
        {
            case SpawnAngleRangeType.ZeroAngle:
                return 0;
            case SpawnAngleRangeType.AllRound:
                return 360f / count * index;
            case SpawnAngleRangeType.IntervalSectorDistribution:
                return FromMiddle(index, count) * step.BulletAngleInterval;
            case SpawnAngleRangeType.AngularRangeSectorDistribution:
                (float from, float to) = (step.BulletAngleSectorRange.X, step.BulletAngleSectorRange.Y);
                return (from + to) / 2 + (count == 1 ? 0 : FromMiddle(index, count) * (to - from) / (count - 1));
            case SpawnAngleRangeType.AngularStaggeredDistribution:
                return count == 1 ? 0 : AroundMiddle(index, count) * step.BulletAngleOffsetParam / 2;
            case SpawnAngleRangeType.Converge:
                float radius = step.BulletConvergeRadius * (step.ConvergeRadiusMulByBulletRange ? weapon.BulletRange.Value : 1);
                Vector2 way = (weapon.EmissionPosOffset + EcsMath.ToVector(shot.CurrentAngle) * radius - shot.CurrentPos).Direction();
                return ((way == default ? Vector2.UnitX : way).Angle() - shot.CurrentAngle) / Constant.Degree;
            default:
                throw new ArgumentOutOfRangeException(nameof(step), step.SpawnAngleRangeType, "Shots can't be turned like this.");
        }
    }

    static Vector2 Shift(in EmissionData step, in GenerateJob shot, in EquipmentData weapon, ref Rng rng)
    {
        int count = shot.MaxCount, index = shot.CurrentCount;
        Vector2 ahead = EcsMath.ToVector(shot.CurrentAngle);
        float range = weapon.BulletRange.Value;
        if (step.StopsAtTarget && weapon.TargetDistance > 0)
            range = Math.Min(range, weapon.TargetDistance);
        Vector2 offset = step.TranslationOffsetParam * (step.TranslationOffsetParamMulByBulletSize ? weapon.BulletSize.Value : 1)
            * (step.TranslationOffsetParamMulByBulletRange ? range : 1);
        bool isLine = step.TranslationOffsetType is TranslationOffsetType.Interval or TranslationOffsetType.UniformDistribution;
        if (isLine && step.TranslationOffSetriation)
        {
            // These lines are filled in their order from one end to the other, while others grow from the middle.
            Vector2 aim = EcsMath.ToVector(weapon.StandardAngle);
            float side = step.TranslationOffsetType == TranslationOffsetType.Interval ? -aim.X : aim.X;
            if (step.TranslationOffSetMirror && side > 0)
                offset.Y = -offset.Y;
            return Along(aim, offset / count) * (index - (count - 1) / 2f);
        }
        switch (step.TranslationOffsetType)
        {
            case TranslationOffsetType.Interval:
                return Along(ahead, offset) * FromMiddle(index, count);
            case TranslationOffsetType.UniformDistribution:
                return count == 1 ? default : Along(ahead, offset / count) * FromMiddle(index, count);
            case TranslationOffsetType.CrossDistribution:
                return count == 1 ? default : Along(ahead, offset / 2) * AroundMiddle(index, count);
            case TranslationOffsetType.Random:
                float x = rng.NextFloat(-0.5f, 0.5f), y = rng.NextFloat(-0.5f, 0.5f);
                return Along(ahead, offset * new Vector2(x, y));
            case TranslationOffsetType.Constant:
                return Along(ahead, offset);
            default:
                throw new ArgumentOutOfRangeException(nameof(step), step.TranslationOffsetType, "Shots can't be moved like this.");
        }
    }

    static Vector2 Along(Vector2 ahead, Vector2 offset) => ahead * offset.X + ahead.Left() * offset.Y;

    /// <summary>Steps from the middle, to both sides in turn: 0, 1, -1, 2, -2; for an even count -0.5, 0.5, -1.5, 1.5.</summary>
    internal static float FromMiddle(int index, int count)
    {
        if (count % 2 != 0)
            return AroundMiddle(index, count);
        return index % 2 != 0 ? index / 2f : -(index + 1) / 2f;
    }

    /// <summary>The place of a line, where an even count leaves the middle free: 1, -1, 2, -2.</summary>
    static int AroundMiddle(int index, int count)
    {
        if (count % 2 != 0)
            return index % 2 != 0 ? (index + 1) / 2 : -index / 2;
        return index % 2 != 0 ? -(index + 1) / 2 : (index + 2) / 2;
    }
}
