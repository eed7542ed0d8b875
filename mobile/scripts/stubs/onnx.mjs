// What ONNX Runtime's Java library offers, as far as it is used.
export const ONNX = {
  OrtException: 'class OrtException extends Exception {}',
  OnnxValue: 'interface OnnxValue extends AutoCloseable { void close(); }',
  OnnxTensorLike: 'abstract class OnnxTensorLike implements OnnxValue {}',
  TensorInfo: 'class TensorInfo { public long[] getShape() { return null; } }',
  OnnxTensor: `class OnnxTensor extends OnnxTensorLike {
    public static OnnxTensor createTensor(OrtEnvironment env, java.nio.LongBuffer data, long[] shape) throws OrtException { return null; }
    public java.nio.FloatBuffer getFloatBuffer() { return null; }
    public TensorInfo getInfo() { return null; }
    public void close() {}
  }`,
  OrtEnvironment: `final class OrtEnvironment implements AutoCloseable {
    public static OrtEnvironment getEnvironment() { return null; }
    public void setTelemetry(boolean sendTelemetry) throws OrtException {}
    public OrtSession createSession(byte[] model, OrtSession.SessionOptions options) throws OrtException { return null; }
    public void close() {}
  }`,
  OrtSession: `class OrtSession implements AutoCloseable {
    public java.util.Set<String> getInputNames() { return null; }
    public java.util.Set<String> getOutputNames() { return null; }
    public Result run(java.util.Map<String, ? extends OnnxTensorLike> inputs, java.util.Set<String> outputs) throws OrtException { return null; }
    public void close() throws OrtException {}
    public static class SessionOptions implements AutoCloseable {
      public void setIntraOpNumThreads(int threads) throws OrtException {}
      public void close() {}
    }
    public static class Result implements AutoCloseable, Iterable<java.util.Map.Entry<String, OnnxValue>> {
      public java.util.Iterator<java.util.Map.Entry<String, OnnxValue>> iterator() { return null; }
      public void close() {}
    }
  }`,
};
