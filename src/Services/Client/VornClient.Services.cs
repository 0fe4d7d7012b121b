namespace Quorvane.Vorn;

// The clients of the single services.
public sealed partial class VornClient
{
    VornServiceBase[] CreateServices() => [];
}
