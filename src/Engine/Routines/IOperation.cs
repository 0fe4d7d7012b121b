namespace Quorvane.Engine;

/// <summary>Something that ends by itself and that a routine can wait for.</summary>
public interface IOperation
{
    bool IsDone { get; }
}
