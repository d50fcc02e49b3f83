using System.Reflection;

namespace Vornhald.Battle.Buffs;

/// <summary>
/// Says what a field of a buff becomes when its holder gets the same kind again. On the type it holds for all fields
/// without a mark of their own; without any mark what is there stays and runs on.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Struct)]
public abstract class StackAttribute : Attribute
{
    static readonly StackAttribute keep = new KeepAttribute(), addTimes = new EndlessSumAttribute();

    protected abstract object? Add(object present, object added);

    /// <summary>Makes one buff of two of its kind. Their times add up unless they are marked otherwise.</summary>
    public static object AddAll(object present, object added)
    {
        Type kind = present.GetType();
        object sum = Activator.CreateInstance(kind)!;
        var rest = kind.GetCustomAttribute<StackAttribute>();
        foreach (FieldInfo field in kind.GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            StackAttribute rule = field.GetCustomAttribute<StackAttribute>() ?? rest ?? keep;
            field.SetValue(sum, rule.Add(field.GetValue(present)!, field.GetValue(added)!));
        }
        foreach (PropertyInfo property in kind.GetProperties().Where(static property => property.CanWrite))
        {
            StackAttribute rule = property.GetCustomAttribute<StackAttribute>() ?? rest
                ?? (property.Name == nameof(IBuffData.Time) ? addTimes : keep);
            property.SetValue(sum, rule.Add(property.GetValue(present)!, property.GetValue(added)!));
        }
        return sum;
    }

    /// <summary>What is left of a buff when something that had a part in it is over; null for nothing.</summary>
    public static object? TakeAway(object present, object ended)
    {
        const float Nothing = 0.0001f;
        bool isLeft = false;
        foreach (FieldInfo field in present.GetType().GetFields().Where(static field => field.IsDefined(typeof(SumAttribute))))
        {
            object? rest = (field.GetValue(present), field.GetValue(ended)) switch
            {
                (float all, float part) => all - part,
                (int all, int part) => all - part,
                (Vector2 all, Vector2 part) => all - part,
                (FixValue all, FixValue part) => all - part,
                (FloatNumeric all, FloatNumeric part) => all - part,
                (IntNumeric all, IntNumeric part) => all - part,
                _ => null,
            };
            isLeft |= rest switch
            {
                float number => number > Nothing,
                int number => number > 0,
                Vector2 both => both.Length() > Nothing,
                FixValue both => Math.Abs(both.Ratio) + Math.Abs(both.Constant) > Nothing,
                FloatNumeric number => number.BasicValue > Nothing,
                IntNumeric number => number.BasicValue > 0,
                _ => false,
            };
            if (rest != null)
                field.SetValue(present, rest);
        }
        return isLeft ? present : null;
    }
}

public sealed class KeepAttribute : StackAttribute
{
    protected override object Add(object present, object added) => present;
}

public sealed class ReplaceAttribute : StackAttribute
{
    protected override object Add(object present, object added) => added;
}

public sealed class ResetAttribute : StackAttribute
{
    protected override object? Add(object present, object added) => null;
}

public sealed class MaxAttribute : StackAttribute
{
    protected override object Add(object present, object added) =>
        Comparer<object>.Default.Compare(present, added) >= 0 ? present : added;
}

public sealed class MinAttribute : StackAttribute
{
    protected override object Add(object present, object added) =>
        Comparer<object>.Default.Compare(present, added) <= 0 ? present : added;
}

/// <summary>Buffs inside a buff follow their own marks.</summary>
public sealed class SumAttribute : StackAttribute
{
    protected override object Add(object present, object added) => (present, added) switch
    {
        (bool l, bool r) => l || r,
        (float l, float r) => l + r,
        (int l, int r) => l + r,
        (Vector2 l, Vector2 r) => l + r,
        (FixValue l, FixValue r) => l + r,
        (FloatNumeric l, FloatNumeric r) => l + r,
        (IntNumeric l, IntNumeric r) => l + r,
        _ => AddAll(present, added),
    };
}

/// <summary>The sum, but -1 on either side stays: it stands for endless.</summary>
public sealed class EndlessSumAttribute : StackAttribute
{
    protected override object Add(object present, object added)
    {
        if (present is int count)
            return (int)MathUtility.CalcWithInfinity(count, (int)added);
        return MathUtility.CalcWithInfinity((float)present, (float)added);
    }
}
