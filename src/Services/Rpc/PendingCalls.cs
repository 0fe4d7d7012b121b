namespace Quorvane.RpcSupport;

/// <summary>The calls of one connection that wait for their answers, by request id.</summary>
sealed class PendingCalls
{
    readonly Lock changing = new();
    readonly Dictionary<string, TaskCompletionSource<Protobuf.RpcResponse>> calls = [];
    bool closed;

    /// <exception cref="RpcConnectionException">The connection has ended.</exception>
    public Task<Protobuf.RpcResponse> Add(string id)
    {
        // Whoever awaits goes on in a thread of its own, not inside the loop that receives.
        var call = new TaskCompletionSource<Protobuf.RpcResponse>(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (changing)
        {
            if (closed)
                throw new RpcConnectionException();
            calls.Add(id, call);
        }

        return call.Task;
    }

    /// <summary>An answer that nobody waits for any longer, or a second one, is dropped.</summary>
    public void Answer(Protobuf.RpcResponse response) => Remove(response.Id)?.SetResult(response);

    public TaskCompletionSource<Protobuf.RpcResponse>? Remove(string id)
    {
        lock (changing)
        {
            calls.Remove(id, out TaskCompletionSource<Protobuf.RpcResponse>? call);
            return call;
        }
    }

    /// <summary>Fails every waiting call, and every later one at once.</summary>
    public void Close()
    {
        TaskCompletionSource<Protobuf.RpcResponse>[] left;
        lock (changing)
        {
            closed = true;
            left = [.. calls.Values];
            calls.Clear();
        }

        foreach (TaskCompletionSource<Protobuf.RpcResponse> call in left)
            call.SetException(new RpcConnectionException("The connection ended before the answer came."));
    }
}
